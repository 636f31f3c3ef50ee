import { isPlainMap, type PlainMap } from "../tools/own-entries";

const page = globalThis as { Quorvane?: unknown };
page.Quorvane ??= {};

/** Our names on the page. Hosts replace classes there, so each is read when it is needed. */
export const published = page.Quorvane as Record<"UI" | "processor" | "story", PlainMap>;

/** Adds names to the global `Quorvane`. Maps such as `utils` are merged. */
export function publish(names: PlainMap, target: PlainMap = published) {
  for (const [name, value] of Object.entries(names)) {
    const present = target[name];
    if (isPlainMap(present) && isPlainMap(value)) publish(value, present);
    else target[name] = value;
  }
}

publish({ UI: {}, processor: {}, story: {} });
