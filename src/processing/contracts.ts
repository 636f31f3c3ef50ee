/** The types that the parts of story processing share. Values from the server are `unknown` until they are read. */

export interface LookupOptions {
  /** With false a failed lookup is not logged, for callers that have another source or log it themselves. */
  shouldDisplayError?: boolean;
  test?: boolean;
}

/** For callers that log a failure themselves, with its position in the story. */
export const withoutLog: LookupOptions = { shouldDisplayError: false };

/** Gives values for the names in an expression: the story's model, a fact table, or the row of an option. */
export interface DataSource {
  get(name: string, options?: LookupOptions): unknown;
  /** A field or method that expressions may use if `get` has no value. They can't use any others. */
  member?(name: string): unknown;
}

export const isDataSource = (value: unknown): value is DataSource =>
  typeof (value as DataSource | null | undefined)?.get === "function";

/** The data of a story that its texts and actions read. */
export interface StoryScope extends DataSource {
  /** The texts of the named expressions. */
  readonly expressions?: Readonly<Record<string, string>>;
  /** Is there a variable, parameter, fact or expression of this name? */
  knows?(name: string): boolean;
}

/** A fact as the server sends it. */
export interface FactTable {
  type?: string;
  name?: string;
  cols?: string[];
  rows?: unknown[][];
  attributesTypes?: (string | null)[] | null;
  future?: boolean;
}

/** The methods of a fact table that other modules use. */
export interface Table extends DataSource {
  getData(): FactTable;
  size(): number;
  /** The value as its column's type reads it, or null. */
  getValue(rowIndex: number, column: string): unknown;
  getObjArray(): Record<string, unknown>[];
  /** Makes a table of other data, for functions whose result is a table. */
  withData(data: FactTable): Table;
}

/**
 * The layout data that all blocks have. The other keys depend on the type of block: see the types that extend this one.
 */
export interface BlockLayout {
  type: string;
  subType?: string;
  version?: string;
  class?: string;
  id?: string;
  /** Name of the story variable in which the customer's choice is stored. */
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
  /** Dialogs that open over the story. */
  modals?: ModalDefinition[];
}

/** A dialog that opens over the story. Its texts have the same id. */
export interface ModalDefinition {
  id: string;
  blocks?: BlockDefinition[];
}

/** Texts by dialog, language and text id; "title" and "subtitle" hold an object with `txt` by language. */
export type StoryTexts = Record<string, Record<string, Record<string, string>>>;

/** Called when the server has answered the query of a block that is already on the page. */
export interface LateDataListener {
  /** The block's data have come. It is found by the layout data that it shows. */
  handleQueryData(layout: BlockLayout, previous: BlockLayout): void;
  handleQueryFailure(previous: BlockLayout, onRetry: () => void): void;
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
