import { onPress } from "#core";

interface TeaserSetUp {
  init(): void;
}

declare global {
  interface Window {
    SkinSetup?: new () => TeaserSetUp;
    skinSetup?: TeaserSetUp;
    /** Called when the customer taps the card that is shown before the widgets. */
    errorTeaser?: { goToInbox(): void };
  }
}

/** Registers the blocks of teasers, before the first start. */
export function setUpTeasers() {
  if (!window.SkinSetup) return;
  window.skinSetup = new window.SkinSetup();
  window.skinSetup.init();
}

/** Adds a root element like that of the widgets: the styles of messages only apply inside it. */
export function appendRoot(container: Element) {
  const root = document.createElement("div");
  root.id = "quorv-responsive-container";
  container.append(root);
  return root;
}

/** The page inside an app, which starts the widgets itself. */
export class Home {
  constructor() {
    setUpTeasers();
    const card = document.querySelector("#error-teaser .quorv-teaser-template-inner");
    if (!card) return;
    onPress(card, () => window.errorTeaser?.goToInbox());
    for (const text of card.querySelectorAll<HTMLElement>(".pstory-block-text")) hideUntilFilled(text);
  }
}

/** The app fills in the texts of the card. Until then they are placeholders such as "$title", so they are hidden. */
function hideUntilFilled(text: HTMLElement) {
  const check = () => {
    text.hidden = /^\s*\$/.test(text.textContent ?? "");
  };
  check();
  new MutationObserver(check).observe(text, { childList: true, characterData: true, subtree: true });
}
