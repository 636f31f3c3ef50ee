type Names = Record<string, unknown>;

const isMap = (value: unknown): value is Names =>
  typeof value === "object" && value !== null && Object.getPrototypeOf(value) === Object.prototype;

function addNames(target: Names, names: Names) {
  for (const [name, value] of Object.entries(names)) {
    const present = target[name];
    if (isMap(present) && isMap(value)) addNames(present, value);
    else target[name] = value;
  }
}

/** Adds names to the global `Quorvane`. Maps such as `utils` are merged. */
export function publish(names: Names) {
  const page = globalThis as { Quorvane?: Names };
  page.Quorvane ??= {};
  addNames(page.Quorvane, names);
}
