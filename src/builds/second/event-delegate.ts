/*
 * Publishes a subclass of `EventDelegate` under the name of its parent, so callers use it
 * unknowingly. It rewrites the payload of one kind of navigation and leaves the rest to the
 * parent.
 */
import { hasOwn, type NavigationData, type PlainMap, quorvane } from "#core";
import { EventDelegate } from "../../../host/event-delegate";

/** Adds the insight from which a story opens the budgets. Cards add it themselves. */
class BudgetEventDelegate extends EventDelegate {
  override navigateToPage(navigation: NavigationData) {
    const { data } = navigation;
    // A payload that has `params` already is not wrapped a second time.
    const isOfStory = quorvane.config.widgetType === "story-widget" && !hasOwn(data.payload, "params");
    if (data.navigateTarget === "manageBudget" && isOfStory) this.setManageBudgetParams(data);
    super.navigateToPage(navigation);
  }

  setManageBudgetParams(data: PlainMap) {
    const { insightId, instanceId, lang, ctxId } = quorvane.config;
    // The old payload is read before it is replaced: `{ a: 1 }` becomes `params: { a: 1 }` beside
    // the ids. `data` is changed in place, so the parent method sees the new payload through
    // `navigation`.
    data.payload = { params: data.payload, insightId, instanceId, lang, ctxId };
  }
}

Object.assign(globalThis, { EventDelegate: BudgetEventDelegate });
