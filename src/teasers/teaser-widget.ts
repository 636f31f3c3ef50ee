import { append, html, type StartConfig, type Widget } from "#core";
import type { InsightRecord } from "./records";

/** What the lists add to their own configuration before they start a card. */
export interface TeaserConfig extends StartConfig {
  /** The insight to show. Lists change it from card to card, so it is read once, at the start. */
  insight?: InsightRecord;
}

/** Shows one insight as a card. */
export class TemplateTeaserWidget implements Widget {
  constructor(readonly config: TeaserConfig) {}

  /** Adds the card at the end of a list. */
  start(list: Element) {
    append(list, html`<div class="quorv-teaser-template">${this.config.insight?.text}</div>`);
  }
}
