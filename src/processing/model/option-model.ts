import { hasOwn, type PlainMap } from "#core";
import { type DataSource, withoutLog } from "../contracts";
import { allowedNames, NamedData } from "../tables";

const optionNames = allowedNames("filteredFields parentDataSource data getType getData get getChild");

/** An option of a block, or a row of a table: its texts look names up here first, then in the story's model. */
export class OptionModel extends NamedData<PlainMap> {
  /**
   * The names that its texts may read, each with the field that has its value. Without it they may read every field.
   */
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
    // A method is no value, and a fact may have the same name.
    if (own != null && typeof own !== "function") return own;
    // The caller also asks the story's model, which logs a missing name.
    return this.parentDataSource.get(name, withoutLog);
  }

  protected override get allowedMembers() {
    return optionNames;
  }
}
