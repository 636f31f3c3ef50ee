/** Changes the styles of a copy that would look different on paper in Safari. */
export function prepareForSafari(copy: HTMLElement) {
  for (const element of copy.querySelectorAll<HTMLElement>("*")) {
    const { flexWrap, boxShadow } = getComputedStyle(element);
    if (flexWrap === "wrap") keepRow(element);
    if (boxShadow !== "none") replaceShadow(element, boxShadow);
  }
}

/**
 * Keeps elements beside each other. Their rounded widths may exceed that of their row by a hair, and since the picture
 * has fixed widths, it would show the last one below the others, where it is cut off.
 */
function keepRow(row: HTMLElement) {
  const places = [...row.children].map((child) => child.getBoundingClientRect());
  const shown = places.filter(({ height }) => height);
  const isRow = Math.max(...shown.map(({ top }) => top)) < Math.min(...shown.map(({ bottom }) => bottom));
  if (isRow) row.style.flexWrap = "nowrap";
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
