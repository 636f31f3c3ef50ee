import { type NavigationData, type PlainMap, quorvane } from "#core";
import { EventDelegate } from "../../../host/event-delegate";

const isInStory = () => quorvane.config.widgetType === "story-widget";

/** Hosts of this build learn from which insight a story sends the customer to the budgets. */
class BudgetEventDelegate extends EventDelegate {
  override navigateToPage(navigation: NavigationData) {
    const { data } = navigation;
    if (data.navigateTarget === "manageBudget" && isInStory()) this.setManageBudgetParams(data);
    super.navigateToPage(navigation);
  }

  setManageBudgetParams(data: PlainMap) {
    const { insightId, instanceId, lang, ctxId } = quorvane.config;
    data.payload = { params: data.payload, insightId, instanceId, lang, ctxId };
  }

  protected override openBudgets(data: PlainMap) {
    const wrapped = data.payload as PlainMap;
    super.openBudgets(isInStory() ? { ...wrapped, payload: wrapped.params } : data);
  }
}

Object.assign(globalThis, { EventDelegate: BudgetEventDelegate });
