import { chartPublicNames } from "#charts";
import { processingGlobals, processingPublicNames } from "#processing";
import { publish } from "../publish";

publish(processingPublicNames);
publish(chartPublicNames);
Object.assign(globalThis, processingGlobals);
