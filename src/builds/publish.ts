type Names = Record<string, unknown>;

const isFamily = (value: unknown): value is Names =>
  typeof value === "object" && value !== null && Object.getPrototypeOf(value) === Object.prototype;

function addNames(target: Names, names: Names) {
  for (const [name, value] of Object.entries(names)) {
    const present = target[name];
    if (isFamily(present) && isFamily(value)) addNames(present, value);
    else target[name] = value;
  }
}

/** Puts names on the page global `Quorvane`; families such as `utils` grow from one script to the next. */
export function publish(names: Names) {
  const page = globalThis as { Quorvane?: Names };
  page.Quorvane ??= {};
  addNames(page.Quorvane, names);
}
