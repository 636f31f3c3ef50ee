import {
  contentSize,
  fill,
  html,
  markup,
  markupTemplate,
  registerTemplates,
  type StartConfig,
  texts,
  type Widget,
  WidgetController,
} from "#core";

registerTemplates({
  "tmpl-quorv-loading-animation": ({ loadingText }: { loadingText?: string }) => html`
    <div id="quorv-loading-widget">
      <div class="quorv-loading-text">${markup(loadingText)}</div>
      <div class="quorv-loading" role="progressbar" aria-label="${texts.getText("loading")}"></div>
    </div>`,
});

/** Elements with these positions take no space from others. */
const positionsOutOfFlow = ["absolute", "fixed"];

/** Shows the loading animation. */
export class LoadingWidget extends WidgetController implements Widget {
  private el?: Element;

  /** The text above the ring. Loading screens of hosts may have their own. */
  getLoadingTxt({ loadingText }: StartConfig): unknown {
    return loadingText;
  }

  start(element: Element) {
    this.el = element;
    const loadingText = this.getLoadingTxt(this.config);
    fill(element, markupTemplate("tmpl-quorv-loading-animation")({ loadingText }));
    const screen = element.querySelector<HTMLElement>("#quorv-loading-widget");
    if (screen) screen.style.height = `${freeHeightAround(element)}px`;
  }

  removeLoading() {
    for (const child of [...(this.el?.children ?? [])])
      if (child.id === "quorv-loading-widget") child.remove();
  }
}

/** The height of the parent that its other children leave free. */
function freeHeightAround(element: Element) {
  const { parentElement: parent } = element;
  if (!parent) return 0;
  const taken = [...parent.children]
    .filter(
      (sibling) => sibling !== element && !positionsOutOfFlow.includes(getComputedStyle(sibling).position),
    )
    .reduce((height, sibling) => height + contentSize(sibling).height, 0);
  return Math.max(0, contentSize(parent).height - taken);
}
