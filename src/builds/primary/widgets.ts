import { processingPublicNames } from "#processing";
import { publish } from "../publish";

publish(processingPublicNames);
