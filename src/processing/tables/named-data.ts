import { hasOwn, readOwn } from "#core";
import { type DataSource, isDataSource, type LookupOptions } from "../contracts";

/** The members of an object that expressions may use. They can't use any others. */
export const allowedNames = (names: string): ReadonlySet<string> => new Set(names.split(" "));

const dataNames = allowedNames("data getType getData get getChild");

/** Named data that expressions read: the base of fact tables, of the story's model and of option rows. */
export class NamedData<Data = unknown> implements DataSource {
  readonly type?: string;

  constructor(public data: Data) {}

  getType() {
    return this.type;
  }

  getData() {
    return this.data;
  }

  get(name: string, _options?: LookupOptions): unknown {
    return readOwn(this.data, name);
  }

  knows(name: string) {
    return hasOwn(this.data, name);
  }

  getChild(source: unknown, name: string) {
    return isDataSource(source) ? source.get(name) : readOwn(source, name);
  }

  member(name: string): unknown {
    return this.allowedMembers.has(name) ? Reflect.get(this, name) : undefined;
  }

  protected get allowedMembers() {
    return dataNames;
  }
}

const futureData = { type: "future", future: true };

/** A placeholder for data that a server query has not delivered yet. */
export class LateData extends NamedData<typeof futureData> {
  override readonly type = "future";
  readonly future = true;

  constructor() {
    super(futureData);
  }
}

/** The only placeholder. Data is still loading if it is equal to this. */
export const lateData = new LateData();
