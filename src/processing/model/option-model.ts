import { hasOwn, type PlainMap } from "#core";
import { type DataSource, withoutLog } from "../contracts";
import { allowedNames, NamedData } from "../tables";

const optionNames = allowedNames("filteredFields parentDataSource data getType getData get getChild");

/** An option of a block, or a row of a table: where its own texts look names up before the story's model is asked. */
export class OptionModel extends NamedData<PlainMap> {
  /** The names that its texts may read, each with the field that answers; without it they may read every field. */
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
    const own = super.get(field) ?? this.member(name);
    // An operation is no value, and a fact may have its name.
    if (own != null && typeof own !== "function") return own;
    // Whoever evaluates the text asks the story's model once more, and then a missing name is reported.
    return this.parentDataSource.get(name, withoutLog);
  }

  protected override get offers() {
    return optionNames;
  }
}
