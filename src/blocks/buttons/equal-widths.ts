/** Gives the links of a dialog, also of several blocks, the width of the longest text among them. */
export function equalizeLinks(dialog: HTMLElement) {
  const links = [
    ...dialog.querySelectorAll<HTMLElement>(".pstory-block-buttons-navigateTo .pstory-link-navigateTo"),
  ];
  const text = document.createRange();
  const widths = links.map((link) => {
    text.selectNodeContents(link);
    return text.getBoundingClientRect().width;
  });
  const widest = Math.ceil(Math.max(0, ...widths));
  // A dialog that is not laid out has no widths yet.
  if (widest > 0) for (const link of links) link.style.width = `${widest}px`;
}
