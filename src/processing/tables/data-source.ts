import { hasOwn, type PlainMap } from "#core";
import { type DataSource, isDataSource, type LookupOptions } from "../contracts";

/** Named data that expressions read: the base of fact tables, of the story's model and of option rows. */
export class PDataSource<Data = unknown> implements DataSource {
  readonly type?: string;
  data: Data;

  constructor(data: Data) {
    this.data = data;
  }

  getType() {
    return this.type;
  }

  getData() {
    return this.data;
  }

  get(name: string, _options?: LookupOptions): unknown {
    return readEntry(this.data, name);
  }

  getChild(source: unknown, name: string) {
    return isDataSource(source) ? source.get(name) : readEntry(source, name);
  }
}

/** An entry of the data itself. Names come from stories, so nothing inherited may answer for them. */
export const readEntry = (data: unknown, name: string) =>
  hasOwn(data, name) ? (data as PlainMap)[name] : undefined;

const lateData = { type: "future", future: true };

/** Stands for data that a server query has not delivered yet. */
export class PFuture extends PDataSource<typeof lateData> {
  override readonly type = "future";
  readonly future = true;

  constructor() {
    super(lateData);
  }
}

/** The only placeholder there is: compare with it to see whether data is still to come. */
export const Future = new PFuture();
