/*
 * Builds the layout of a quiz question from its answers, which pass through processOptions like
 * other options, and from the texts of the question. Without answers there is no layout.
 */
import type { TriviaAnswerLayout, TriviaLayout } from "./layouts";
import { type OptionDefinition, OptionsProcessorBlock } from "./options";

/** One question of a quiz. Its answers are options under a name of their own. */
export class TriviaProcessorBlock extends OptionsProcessorBlock<TriviaAnswerLayout> {
  override processData(): TriviaLayout | undefined {
    const layout = this.processOptions(this.config.answers);
    if (!layout) return undefined;
    const { options: answers, ...question } = layout;
    const texts = this.processTexts(this.config, ["icon", "questionText", "pageNumber", "backgroundImage"]);
    // Both values are needed: a missing one, or a 0, leaves pageNavigation unset.
    const isNumbered = this.config.questionNumber && this.config.totalNumberOfQuestions;
    return { ...question, ...texts, answers, ...(isNumbered ? { pageNavigation: true } : {}) };
  }

  protected override makeOptions(definition: OptionDefinition, selectedId: unknown) {
    // The label is given under both names, text and txt.
    return this.makePlainOptions(definition, selectedId).map((option) => ({ ...option, txt: option.text }));
  }
}
