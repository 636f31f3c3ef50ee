/*
 * Joins the questions of a quiz and the counter of its result into one family. A type refers to
 * its processor by the key under processors, so both spellings must change together.
 */
import { type BlockFamily, codesOf, versionClasses } from "#story";
import { CounterBlock } from "./counter";
import { CounterProcessor, QuestionProcessor } from "./processor";
import { QuestionBlock } from "./question";
import { quizTemplates } from "./templates";
import { counterVersions, questionVersions } from "./versions";

/**
 * Of two equal keys in classes the later one, from the counters, would win.
 */
export const family: BlockFamily = {
  types: {
    trivia: { processor: "TriviaProcessorBlock", drawnBy: "TRV-1", versions: codesOf(questionVersions) },
    counter: { processor: "CounterProcessorBlock", drawnBy: "SCR-1", versions: codesOf(counterVersions) },
  },
  classes: {
    ...versionClasses(QuestionBlock, questionVersions),
    ...versionClasses(CounterBlock, counterVersions),
  },
  processors: { CounterProcessorBlock: CounterProcessor, TriviaProcessorBlock: QuestionProcessor },
  templates: quizTemplates,
  emptyContext: { answers: [] },
};
