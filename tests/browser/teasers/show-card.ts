import { vi } from "vitest";
import { quorvane, setUpBuild, setUpWidgets } from "#core";
import { InsightCard, type InsightRecord, setUpTeasers, type TeaserConfig } from "#teasers";

/** Called with everything that cards send to the host. */
export const widgetEvent = vi.fn();

setUpBuild({ settings: { localBaseUrl: "/assets" }, texts: {} });
setUpWidgets({ setUpTeasers, createSkinController: () => ({ registerWidgets() {} }) });
quorvane.initialize({ deviceType: "web", callInitQuorvane: false, pDelegate: { widgetEvent } });

/** Shows an insight as the only card of a list, and returns the card if there is one. */
export function showCard(insight: Partial<InsightRecord>, config: TeaserConfig = {}) {
  document.body.innerHTML = "<main></main>";
  const list = document.querySelector("main") as HTMLElement;
  const card = new InsightCard({ ...config, insight: { id: "rent", ...insight } });
  card.start(list);
  card.prepareBlocks();
  card.drawBlocks();
  return list.lastElementChild as HTMLElement;
}

export const text = (blockId: string, text: string) => ({ blockId, type: "text", text });

export * from "../read-page";
