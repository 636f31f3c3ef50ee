import { hasOwn, type PlainMap } from "#core";
import type { DataSource } from "../contracts";
import { PDataSource, readEntry } from "../tables";

/** One option of a block, or one row of a table, as the place where its texts look up names; the story's model comes next. */
export class POptionModel extends PDataSource<PlainMap> {
  /** For each name that a text may read, the field that answers; without it, every field answers to its own name. */
  readonly filteredFields?: PlainMap;

  constructor(
    row: PlainMap,
    readonly parentDataSource: DataSource,
  ) {
    super(row);
    this.filteredFields = row.whiteListFields as PlainMap | undefined;
  }

  override get(name: string): unknown {
    const { filteredFields } = this;
    if (filteredFields && !hasOwn(filteredFields, name)) return "NOPE";
    const field = filteredFields ? String(filteredFields[name]) : name;
    return super.get(field) ?? readEntry(this, field) ?? this.parentDataSource.get(name);
  }
}
