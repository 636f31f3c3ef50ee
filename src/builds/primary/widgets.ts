import { chartPublicNames } from "#charts";
import { processingPublicNames } from "#processing";
import { publish } from "../publish";

publish(processingPublicNames);
publish(chartPublicNames);
