import type { NavigationData } from "../session/host";
import type { PlainMap } from "../tools/own-entries";

/**
 * The message to the host for an action of a story or a card. The action's own payload is copied, never changed. Its
 * `apiBody` stays the same object, by which `watchAnswer` knows the request again.
 */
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
    return { requestString: requestStringOf(actionType), data: { ...rest, payload: nested } };
  }
  return { requestString: requestStringOf(actionType), data };
}

const requestStringOf = (actionType?: string) =>
  actionType === "callQuorvaneAPI" ? actionType : "navigateToPage";
