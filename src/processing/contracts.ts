/** The shapes that the parts of story processing share. What a story sends is data: every open value is `unknown`. */

export interface LookupOptions {
  /** False keeps a failed lookup out of the log: the asker has a fallback of its own. */
  shouldDisplayError?: boolean;
  test?: boolean;
}

/** For those who report a failure themselves, with its position in the story. */
export const withoutLog: LookupOptions = { shouldDisplayError: false };

/** Whatever answers the names of an expression: the story's model, a fact table, an option row. */
export interface DataSource {
  get(name: string, options?: LookupOptions): unknown;
  /** A field or operation that expressions may use where `get` gives nothing. The rest is out of their reach. */
  member?(name: string): unknown;
}

export const isDataSource = (value: unknown): value is DataSource =>
  typeof (value as DataSource | null | undefined)?.get === "function";

/** The data of a story, as far as its texts and actions read it. */
export interface StoryScope extends DataSource {
  /** The texts of the named expressions. */
  readonly expressions?: Readonly<Record<string, string>>;
  /** Is there a variable, parameter, fact or expression of this name? */
  knows?(name: string): boolean;
}

/** A fact as it crosses the wire. */
export interface FactTable {
  type?: string;
  name?: string;
  cols?: string[];
  rows?: unknown[][];
  attributesTypes?: (string | null)[] | null;
  future?: boolean;
}

/** A fact table, as functions outside the tables use it. */
export interface Table extends DataSource {
  getData(): FactTable;
  size(): number;
  /** The value as its column's type reads it, or null. */
  getValue(rowIndex: number, column: string): unknown;
  getObjArray(): Record<string, unknown>[];
  /** A plain table of this data, for functions that derive one. */
  withData(data: FactTable): Table;
}

/** What every block gets to draw. Its other keys belong to the block's type, see the layout types. */
export interface BlockLayout {
  type: string;
  subType?: string;
  version?: string;
  class?: string;
  id?: string;
  /** Name of the story variable that keeps what the customer chose. */
  var?: string;
  /** The block's position in its dialog, column or list. */
  index?: number;
  selected?: unknown;
  [key: string]: unknown;
}

export interface BoxColumnLayout {
  /** Twelve is the whole width. */
  width?: number;
  "v-align"?: string;
  class?: string;
  blocks: BlockLayout[];
}

/** "h-box": blocks in columns beside each other */
export interface ColumnBoxLayout extends BlockLayout {
  columns: BoxColumnLayout[];
}

/** One block of a dialog, as the story defines it. */
export interface BlockDefinition extends BlockLayout {
  /** Expression for the initial choice. */
  default?: string;
  /** Expression that decides whether the block is shown. */
  showIf?: string;
}

export interface Transition {
  target: string;
  cond?: string;
}

export interface DialogDefinition {
  id: string;
  class?: string;
  next?: Transition | Transition[];
  blocks?: BlockDefinition[];
  triviaDialog?: unknown;
  [key: string]: unknown;
}

export interface StoryActionDefinition {
  actionId: string;
  actionType?: string;
  payload?: unknown;
  [key: string]: unknown;
}

export interface StoryDefinition {
  storyId?: string;
  class?: string;
  title?: { txt?: string };
  subtitle?: { txt?: string };
  dialogs: DialogDefinition[];
  actions?: StoryActionDefinition[];
  /** What opens over the story. */
  modals?: ModalDefinition[];
}

/** A box over the story, by the id under which it has its texts. */
export interface ModalDefinition {
  id: string;
  blocks?: BlockDefinition[];
}

/** Texts by dialog, language and text id; "title" and "subtitle" hold an object with `txt` by language. */
export type StoryTexts = Record<string, Record<string, Record<string, string>>>;

/** Called when the server has answered the query of a block that is already on the page. */
export interface LateDataListener {
  /** The block's data have come. It is found by the layout data that it shows. */
  handleQueryData(layout: BlockLayout, former: BlockLayout): void;
  handleQueryFailure(former: BlockLayout, onRetry: () => void): void;
}

export interface ProcessingOptions {
  story: StoryDefinition;
  texts?: StoryTexts;
  facts?: Record<string, unknown>;
  expressions?: Record<string, string>;
  externalParams?: Record<string, unknown>;
  /** Settings of the open story: language, formats, currency. */
  customizationOptions?: Record<string, unknown>;
  /** The insight whose story this is; a request for late data names it. */
  insightId?: string;
  /** The open story, which draws a block again when its data comes late. */
  lateDataListener?: LateDataListener;
}
