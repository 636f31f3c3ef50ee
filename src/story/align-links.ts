/** The dialogs whose links have their width. */
const aligned = new WeakSet<Element>();

/**
 * Makes all links of a dialog as wide as the longest text among them. All widths are read before any is changed, since
 * each read after a change makes the browser lay out the story again.
 */
export function alignLinks(story: Element) {
  const dialogs = [...story.children].filter((dialog) => !aligned.has(dialog));
  const widths = dialogs.map((dialog) => {
    aligned.add(dialog);
    const links = [...dialog.querySelectorAll<HTMLElement>(".pstory-block-buttons-navigateTo a")];
    return { links, width: Math.ceil(Math.max(...links.map(textWidthOf))) };
  });
  for (const { links, width } of widths) {
    for (const link of links) link.style.width = `${width}px`;
  }
}

function textWidthOf(link: HTMLElement) {
  // Safari doesn't lay out what it skips out of view for a range, but for an element.
  link.getBoundingClientRect();
  const text = document.createRange();
  text.selectNodeContents(link);
  return text.getBoundingClientRect().width;
}
