import { processingGlobals, processingPublicNames } from "#processing";
import { publish } from "../publish";

publish(processingPublicNames);
Object.assign(globalThis, processingGlobals);
