import type { FactTable } from "../contracts";
import { TypedTable } from "./typed-table";

/** The types of facts that hold a single value. */
export const singleValueTypes = ["PNumber", "PAmount", "PDate", "PString"];

/** A fact with one row: a single value, or a record whose fields are the columns. */
export class Fact extends TypedTable {
  readonly isPrimitive: boolean;

  constructor(
    data: FactTable,
    readonly dataType: string,
  ) {
    super(data);
    this.isPrimitive = singleValueTypes.includes(dataType);
  }

  /** A field of the record, or the single value. */
  override get(field: string) {
    return this.getValue(0, this.isPrimitive ? "value" : field);
  }

  /** An empty field has no value, also if the table has a member of the same name, such as `name`. */
  override member(name: string) {
    return this.getColIndex(name) === undefined ? super.member(name) : undefined;
  }
}
