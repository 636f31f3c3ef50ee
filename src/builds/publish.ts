type Names = Record<string, unknown>;

const isFamily = (value: unknown): value is Names =>
  typeof value === "object" && value !== null && Object.getPrototypeOf(value) === Object.prototype;

/** Hangs names up on the page global `Quorvane`; families such as `utils` grow from one script to the next. */
export function publish(names: Names, place: Names = pageGlobal("Quorvane")) {
  for (const [name, value] of Object.entries(names)) {
    const present = place[name];
    if (isFamily(present) && isFamily(value)) publish(value, present);
    else place[name] = isFamily(value) ? { ...value } : value;
  }
}

function pageGlobal(name: string): Names {
  const page = globalThis as unknown as Record<string, Names | undefined>;
  page[name] ??= {};
  return page[name];
}
