import type { FactTable } from "../contracts";
import { PTable } from "./table";

/** The types of facts that stand for a single value. */
export const PrimitiveFactTypes = ["PNumber", "PAmount", "PDate", "PString"];

/** A fact with one row: a single value, or a record whose fields are the columns. */
export class PFact extends PTable {
  readonly isPrimitive: boolean;

  constructor(
    data: FactTable,
    readonly dataType: string,
  ) {
    super(data);
    this.isPrimitive = PrimitiveFactTypes.includes(dataType);
  }

  /** A field of the record; of a single value, the value. */
  override get(field: string) {
    return this.getValue(0, this.isPrimitive ? "value" : field);
  }

  /** An empty field is empty, also where the table has something of the same name, such as `name`. */
  override member(name: string) {
    return this.getColIndex(name) === undefined ? super.member(name) : undefined;
  }
}
