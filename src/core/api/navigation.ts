import type { PlainMap } from "../tools/own-entries";
import type { NavigationData } from "./host";

/** How an action of a story or a card reaches the host. The action's own payload is copied, never changed. */
export function buildNavigation({
  actionType,
  payload,
}: {
  actionType?: string;
  payload?: unknown;
}): NavigationData {
  const data: PlainMap = { ...(payload as PlainMap | undefined) };
  if (actionType) data.actionType = actionType;
  if ("payload" in data) {
    // Hosts read the nested payload last.
    const { payload: nested, ...rest } = data;
    return { requestString: requestOf(actionType), data: { ...rest, payload: nested } };
  }
  return { requestString: requestOf(actionType), data };
}

const requestOf = (actionType?: string) => (actionType === "callQuorvaneAPI" ? actionType : "navigateToPage");
