import { chartPublicNames } from "#charts";
import { processingGlobals, processingPublicNames } from "#processing";
import { publish } from "../publish";
import { setUpStories } from "../stories";

publish(processingPublicNames);
publish(chartPublicNames);
Object.assign(globalThis, processingGlobals);
setUpStories();
