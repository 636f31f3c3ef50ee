import { type BlockFamily, versionClasses } from "#story";
import { CounterBlock } from "./counter";
import { QuestionBlock } from "./question";
import { quizTemplates } from "./templates";
import { counterVersions, questionVersions } from "./versions";

export const quizFamily: BlockFamily = {
  classes: {
    ...versionClasses(QuestionBlock, questionVersions),
    ...versionClasses(CounterBlock, counterVersions),
  },
  templates: quizTemplates,
};
