import {
  type BlockLayout,
  BlockProcessor,
  type OptionDefinition,
  type OptionLayout,
  OptionsProcessor,
} from "#processing";

/** "counter": how a quiz went */
export interface CounterLayout extends BlockLayout {
  txt?: string;
  iconURL?: string;
  /** The number of questions. */
  sumTotal?: string;
  /** The number of right answers. */
  sumCounter?: string;
}

export interface AnswerLayout extends OptionLayout {
  txt: string;
}

/** "trivia": one question of a quiz */
export interface QuestionLayout extends BlockLayout {
  answers: AnswerLayout[];
  icon?: string;
  questionText?: string;
  pageNumber?: string;
  backgroundImage?: string;
  pageNavigation?: true;
}

/** One question of a quiz. Its options are called answers. */
export class QuestionProcessor extends OptionsProcessor<AnswerLayout> {
  override processData(): QuestionLayout | undefined {
    const layout = this.processOptions(this.config.answers);
    if (!layout) return undefined;
    const { options: answers, ...question } = layout;
    const texts = this.processTexts(this.config, ["icon", "questionText", "pageNumber", "backgroundImage"]);
    const isNumbered = this.config.questionNumber && this.config.totalNumberOfQuestions;
    return { ...question, ...texts, answers, ...(isNumbered ? { pageNavigation: true } : {}) };
  }

  protected override makeOptions(definition: OptionDefinition, selectedId: unknown) {
    return this.makePlainOptions(definition, selectedId).map((option) => ({ ...option, txt: option.text }));
  }
}

/** How a quiz went. */
export class CounterProcessor extends BlockProcessor {
  override processData(): CounterLayout {
    return {
      ...this.startLayout(),
      ...this.processTexts(this.config, ["txt", "iconURL", "sumTotal", "sumCounter"]),
    };
  }
}
