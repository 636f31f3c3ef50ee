import { readOwn } from "#core";
import { type DataSource, isDataSource, type LookupOptions } from "../contracts";

/** Names that expressions may use on an object, each with the member that answers. */
export type Offers = ReadonlyMap<string, string>;

/** What is not offered stays out of the reach of stories. Some operations also answer to their name in lower case. */
export function offer(names: string, alsoInLowerCase = ""): Offers {
  const toEntries = (list: string, write = (name: string) => name) =>
    list.split(" ").map((name) => [write(name), name] as const);
  return new Map([
    ...toEntries(`${names} ${alsoInLowerCase}`),
    ...toEntries(alsoInLowerCase, (name) => name.toLowerCase()),
  ]);
}

const dataOffers = offer("data getType getData get getChild");

/** Named data that expressions read: the base of fact tables, of the story's model and of option rows. */
export class PDataSource<Data = unknown> implements DataSource {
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

  getChild(source: unknown, name: string) {
    return isDataSource(source) ? source.get(name) : readOwn(source, name);
  }

  member(name: string): unknown {
    const answering = this.offers.get(name);
    return answering && Reflect.get(this, answering);
  }

  protected get offers() {
    return dataOffers;
  }
}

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
