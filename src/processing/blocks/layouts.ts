import type { BlockLayout } from "../contracts";

/**
 * What the blocks draw: one layout type for each kind of block. Texts are ready to show; where amounts may be
 * formatted they hold markup. Keys of a definition that are not named here are passed on as they are.
 */

/** "txt" and "text" */
export interface TextLayout extends BlockLayout {
  text: string;
}

/** "image" */
export interface ImageLayout extends BlockLayout {
  /** Name or address of the image. */
  url: string;
  alt?: string;
  /** The ending of the image's file, when it is not the usual one. */
  fileType?: unknown;
}

/** "date-box" */
export interface DateBoxLayout extends BlockLayout {
  date: string;
}

/** "counter": how a quiz went */
export interface CounterLayout extends BlockLayout {
  txt?: string;
  iconURL?: string;
  /** The number of questions. */
  sumTotal?: string;
  /** The number of right answers. */
  sumCounter?: string;
}

/** One choice of the customer: what the story says of it, completed by the columns of its row if it has one. */
export interface OptionLayout {
  id?: string | number;
  selected: boolean;
  text: string;
  class?: string;
  /** Id of the story's action that this choice starts. */
  action?: string;
  [key: string]: unknown;
}

export interface OptionsLayout<Option = OptionLayout> extends BlockLayout {
  options: Option[];
}

export interface ButtonLayout extends OptionLayout {
  /** The place of the host that the button leads to. */
  navigateTarget?: unknown;
  payload?: unknown;
  txt1?: string;
  txt2?: string;
  /** Only on the two halves of a toggle, whose ids are "on" and "off". */
  on?: boolean;
  off?: boolean;
}

/** "buttons" and "radio-button" */
export interface ButtonsLayout extends OptionsLayout<ButtonLayout> {
  buttonType?: string;
}

/** "tabs" */
export interface TabsLayout extends OptionsLayout {
  class: string;
}

export interface AccountOptionLayout extends OptionLayout {
  text2?: string;
}

/** "account-selector": the accounts, each with its columns, and perhaps a last option "all" */
export interface AccountSelectorLayout extends OptionsLayout<AccountOptionLayout> {}

export interface TextBoxLayout {
  label: string;
  image?: string;
  value: unknown;
  action?: unknown;
  buttonLabel?: string;
}

/** "textboxes" */
export interface TextBoxesLayout extends OptionsLayout<TextBoxLayout> {
  hasImage?: true;
}

export interface ColumnLayout {
  /** Twelve is the whole width. */
  width?: number;
  "v-align"?: string;
  class?: string;
  blocks: BlockLayout[];
}

/** "h-box": blocks in columns beside each other */
export interface ColumnsLayout extends BlockLayout {
  columns: ColumnLayout[];
}

/** "layout": blocks in the arrangement that `layout` names */
export interface ArrangementLayout extends BlockLayout {
  layout?: unknown;
  blocks: BlockLayout[];
}

/** "tranList" and "table": the table as it is stored */
export interface TransactionListLayout extends BlockLayout {
  /** The transactions are still on their way; nothing else is there yet. */
  future?: true;
  rows?: unknown[][];
  cols?: string[];
  attributesTypes?: (string | null)[] | null;
  /** Text with its tokens, to be filled for each transaction. */
  amountComment?: string;
  dateComment?: string;
}

export interface WeekDay {
  dayName: string;
  shortDayName?: string;
}

export interface CalendarTransaction {
  id: unknown;
  date: unknown;
  type: "In" | "Out" | null;
}

/** "calendar" */
export interface CalendarLayout extends BlockLayout {
  /** The transactions; a text where their table could not be read. */
  actionableSrc: CalendarTransaction[] | string;
  /** The dates around which ranges are marked. */
  highlightedSrc: unknown;
  startDate?: unknown;
  endDate?: unknown;
  default?: unknown;
  /** The heads of the columns, in their order. */
  weekDays: WeekDay[];
  bottomText?: string;
}

export interface EntityLayout extends OptionLayout {
  text2?: string;
  text3?: string;
  text4?: string;
  amountLabel?: string;
  /** The part of the spending that this entity has; 1 is all of it. */
  spendingPercentage?: unknown;
  spendingLevel?: unknown;
  icon?: unknown;
}

/** "entity-selector" */
export interface EntitySelectorLayout extends OptionsLayout<EntityLayout> {}

export interface EntityListItemLayout extends OptionLayout {
  entityTitle?: string;
  entityLabel1?: string;
  entityLabel2?: string;
  buttonLabel?: string;
  buttonLink?: unknown;
  icon: unknown;
}

/** "entity-list" */
export interface EntityListLayout extends OptionsLayout<EntityListItemLayout> {}

export interface TriviaAnswerLayout extends OptionLayout {
  txt: string;
}

/** "trivia": one question of a quiz */
export interface TriviaLayout extends BlockLayout {
  answers: TriviaAnswerLayout[];
  icon?: string;
  questionText?: string;
  pageNumber?: string;
  backgroundImage?: string;
  pageNavigation?: true;
}
