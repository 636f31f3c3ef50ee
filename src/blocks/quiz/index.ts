import type { BlockFamily } from "#story";
import { CounterBlock } from "./counter";
import { QuestionBlock } from "./question";
import { quizTemplates } from "./templates";
import { counterVersions, questionVersions } from "./versions";

const questions = Object.entries(questionVersions).map(([name, version]) => [
  name,
  class extends QuestionBlock {
    protected override get version() {
      return version;
    }
  },
]);

const counters = Object.entries(counterVersions).map(([name, version]) => [
  name,
  class extends CounterBlock {
    protected override get version() {
      return version;
    }
  },
]);

export const quizFamily: BlockFamily = {
  classes: Object.fromEntries([...questions, ...counters]),
  templates: quizTemplates,
};
