import { type BlockFamily, versionClasses } from "#story";
import { CounterBlock } from "./counter";
import { CounterProcessor, QuestionProcessor } from "./processor";
import { QuestionBlock } from "./question";
import { quizTemplates } from "./templates";
import { counterVersions, questionVersions } from "./versions";

export const family: BlockFamily = {
  types: {
    trivia: {
      processor: QuestionProcessor,
      drawnBy: "TRV-1",
      versions: { "TRV-1": "TriviaBlockTRV1", "TRV-3": "TriviaBlockTRV3", "TRV-4": "TriviaBlockTRV4" },
    },
    counter: {
      processor: CounterProcessor,
      drawnBy: "SCR-1",
      versions: { "SCR-1": "CounterBlockSCR1", "SCR-2": "CounterBlockSCR2", "SCR-4": "CounterBlockSCR4" },
    },
  },
  classes: {
    ...versionClasses(QuestionBlock, questionVersions),
    ...versionClasses(CounterBlock, counterVersions),
  },
  processors: { CounterProcessorBlock: CounterProcessor, TriviaProcessorBlock: QuestionProcessor },
  templates: quizTemplates,
  emptyContext: { answers: [] },
};
