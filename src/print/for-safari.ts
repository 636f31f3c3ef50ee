/** Changes the styles of a copy that would look different on paper in Safari. Other browsers draw them as they are. */
export function prepareForSafari(copy: HTMLElement) {
  if (!navigator.vendor.startsWith("Apple")) return;
  const elements = [copy, ...copy.querySelectorAll<HTMLElement>("*")];
  for (const row of elements.filter(isRow)) row.style.flexWrap = "nowrap";
  for (const element of elements) {
    const { boxShadow } = getComputedStyle(element);
    if (boxShadow !== "none") replaceShadow(element, boxShadow);
  }
}

/**
 * Does an element have all of its content beside each other, although it could wrap? The picture has rounded widths,
 * which may exceed that of the row by a hair. It would show the last one below the others, where it is cut off.
 */
function isRow(element: HTMLElement) {
  if (getComputedStyle(element).flexWrap !== "wrap") return false;
  const places = [...element.children].map((child) => child.getBoundingClientRect());
  const shown = places.filter(({ height }) => height);
  return Math.max(...shown.map(({ top }) => top)) < Math.min(...shown.map(({ bottom }) => bottom));
}

/**
 * Draws edges and lines without a shadow. A page with shadows would have no more pixels than on the screen, and blurred
 * texts.
 */
function replaceShadow({ style }: HTMLElement, shadow: string) {
  const [, color, y, spread] = /^(.+\)) 0px (-?\d+)px 0px (\d+)px( inset)?$/.exec(shadow) ?? [];
  style.boxShadow = "none";
  if (Number(spread)) {
    style.outline = `${spread}px solid ${color}`;
    style.outlineOffset = `-${spread}px`;
  } else if (Number(y)) {
    const isBelow = shadow.endsWith("inset") === Number(y) < 0;
    style.setProperty(isBelow ? "border-bottom" : "border-top", `${Math.abs(Number(y))}px solid ${color}`);
  }
}
