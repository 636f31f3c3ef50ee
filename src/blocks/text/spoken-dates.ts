import { fill, formatAccessibleDate, html, storySettings } from "#core";

export const anyDate = /(\d\d[-/ .]\d\d[-/ .]\d{4})/;

/** A date in words, only in Hebrew stories. The story's date format says which number is the day. */
function dateInWords(date: string) {
  const [first = "", second = "", year] = date.split(/[-/ .]/);
  const isDayFirst = Number(first) > 12 || storySettings.configMap.dateFormat.startsWith("D");
  return formatAccessibleDate((isDayFirst ? [second, first, year] : [first, second, year]).join("/"));
}

/** Hebrew screen readers read dates digit by digit, so they get them in words. */
export function addSpokenDates(element: Element) {
  for (const node of [...element.childNodes]) {
    if (node instanceof Element) addSpokenDates(node);
    const pieces = node.nodeValue?.split(anyDate).map((piece) => {
      const spoken = anyDate.test(piece) && dateInWords(piece);
      if (!spoken) return piece;
      return html`<span aria-hidden="true">${piece}</span><span class="quorv-accessibility-read">${spoken}</span>`;
    });
    if (!pieces || pieces.length === 1) continue;
    const wrapper = document.createElement("span");
    fill(wrapper, html`${pieces}`);
    node.replaceWith(...wrapper.childNodes);
  }
}
