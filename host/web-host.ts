/** What a web page does instead of a native app: it opens stories, and returns to the teasers. */
import {
  closeDialog,
  elementOf,
  findRunningWidget,
  getUrlParameter,
  isOnPhone,
  quorvane,
  type StartConfig,
} from "#core";

/** What the page knows about a card. A card beside a story also has the inbox that opens the story. */
interface Card {
  config?: { insight?: { id?: string }; widget?: { startStory(event: object): void } };
}

/** The sign-in page, relative to the host pages. */
const signInPage = "../demo/sign-in.html";

export const leaveForSignIn = () => location.assign(signInPage);

/** The element for widgets: the page's own container, else that of the latest start, if it is still on the page. */
export function findWidgetContainer() {
  const latest = elementOf(quorvane.config.el);
  return elementOf("#quorv-widget-container") ?? (latest?.isConnected ? latest : undefined) ?? document.body;
}

/** What the page's element shows. */
const findScreen = () => findRunningWidget(findWidgetContainer());

/** What the page knows for the way back to the teasers. */
interface WayBack {
  /** The story, the budgets or the teasers that are shown now. */
  screen?: object;
  /** The insight of the last card that the customer has tapped. The inbox returns to it. */
  insightId?: StartConfig["insightId"];
  /** The story that was beside the inbox at that tap. */
  storyAtTap?: object;
  /** The list of insights for the inbox. It is requested in advance, so that returning takes no time. */
  list?: { payload?: unknown; time?: number };
}

let latestWay: WayBack = {};

/** A new way begins when the host starts something itself, perhaps for another customer. */
function currentWay() {
  const screen = findScreen();
  if (latestWay.screen !== screen) latestWay = { screen };
  return latestWay;
}

/** Starts a widget in the language of the page, since actions and events need not contain one. */
export function startInPage(config: StartConfig) {
  const wayBack = currentWay();
  quorvane.startWidget({ lang: quorvane.config.lang, ...config });
  wayBack.screen = findScreen();
}

/**
 * Wraps the start of a story or the budgets whose data are requested first. It is ignored if meanwhile the customer has
 * gone back or opened something else, or the host has.
 */
export function unlessLeft<Values extends unknown[]>(start: (...values: Values) => void) {
  const wayBack = currentWay();
  return (...values: Values) => {
    if (wayBack === currentWay()) start(...values);
  };
}

/** Does the browser's history have an entry for a story or the budgets, which are shown instead of the teasers? */
let isAway = false;

/** Has the page gone back by itself? The browser ends this later. */
let isReturning = false;

// By then the customer may have opened the next story, from which nobody has gone back. This listener is the first one.
addEventListener("popstate", (event) => {
  const isLate = isReturning && isAway;
  isReturning = false;
  if (!isLate) return;
  event.stopImmediatePropagation();
  history.pushState({ isAway }, "");
});

const teasers = ["teaser-widget", "teaser-widget-carousel", "inbox-story-widget"];

/** The teasers that a story or the budgets have replaced. */
let lastTeasers: StartConfig["widgetType"];

function findStoryBeside() {
  const element = elementOf("#quorvane-story");
  return element && findRunningWidget(element);
}

export function rememberCard(card: unknown) {
  const insightId = (card as Card | null)?.config?.insight?.id;
  if (insightId) Object.assign(currentWay(), { insightId, storyAtTap: findStoryBeside() });
}

/** How long that list may be shown, in milliseconds. After a longer absence the inbox requests a new one. */
const listAge = 300_000;

/** Called after the data of a story were requested: from then on, the server lists its insight as read. */
export function fetchNextList() {
  if (chooseTeasers().widgetType !== "teaser-widget") return;
  const list: WayBack["list"] = {};
  currentWay().list = list;
  quorvane.getInboxInsights(quorvane.config.bankInfo, (payload) => {
    Object.assign(list, { payload, time: Date.now() });
  });
}

/** All other requests may change the list, which is then requested again at the return. */
const readOnlyRequest = /^(get|init|sendEvents)/;

export function dropOutdatedList({ type }: { type?: string }) {
  if (!readOnlyRequest.test(String(type))) delete latestWay.list;
}

/**
 * Called when a story or the budget screen opens. Adds an entry to the browser's history, so that its Back button
 * returns to the teasers.
 */
export function addHistoryEntry() {
  const screen = findScreen();
  const left = teasers.find((type) => screen?.findWidget?.(type));
  // From a story the customer may go on to the budgets.
  if (left || !isAway) lastTeasers = left;
  isAway = true;
  const { insightId, storyAtTap } = currentWay();
  // Beside an inbox, stories also open without a tap: the first one, and that of another tab.
  latestWay = { screen, insightId: storyAtTap === findStoryBeside() ? insightId : quorvane.config.insightId };
  addEventListener("popstate", goBack);
  if (!Object(history.state).isAway) history.pushState({ isAway }, "");
}

const findDialog = () =>
  document.querySelector<HTMLDialogElement>("#quorv-responsive-container dialog[open]");

/** Closes an open dialog. Returns false if it stays open, to ask the customer about unsaved changes. */
export function tryCloseDialog() {
  const dialog = findDialog();
  if (dialog?.dispatchEvent(new Event("cancel", { cancelable: true }))) closeDialog(dialog);
  return !findDialog();
}

function goBack(event: Event) {
  const screen = findScreen();
  const story = screen?.findWidget?.("story-widget") as { closeHandler?(): void } | undefined;
  // The host may have removed the story or the budgets, or shown teasers in their place.
  isAway &&= Boolean(story ?? screen?.findWidget?.("manage-budgets"));
  if (!isAway) {
    // A story that is still loading must not open any more.
    latestWay = {};
    return;
  }
  if (findDialog()) {
    tryCloseDialog();
    // The customer stays, so no other listener may react.
    event.stopImmediatePropagation();
    history.pushState({ isAway }, "");
    return;
  }
  // The field that has the focus saves its text.
  (document.activeElement as HTMLElement | null)?.blur();
  isAway = false;
  // A story reports that it closes, and then returns here.
  if (story?.closeHandler) story.closeHandler();
  else returnToTeasers({ ...quorvane.config, insightId: currentWay().insightId });
}

/** The minimum width for an inbox with a story beside it, in pixels. */
const minWidthForBoth = 768;

/** The teasers that the address of the page asks for, else those that the page has shown. */
export function chooseTeasers(): StartConfig {
  const view = getUrlParameter("teasersView");
  if (!view && lastTeasers) return { widgetType: lastTeasers };
  if (view === "Carousel") return { widgetType: "teaser-widget-carousel" };
  if (view !== "InboxAndStory" || isOnPhone() || innerWidth < minWidthForBoth)
    return { widgetType: "teaser-widget" };
  return { widgetType: "inbox-story-widget" };
}

/**
 * Returns to the teasers with which the page was opened, without the data of the closed story, or of the one that the
 * host opened first. The tokens may have been replaced by newer ones since.
 */
export function returnToTeasers({
  el,
  payload: _payload,
  story: _story,
  filter: _filter,
  jwt: _jwt,
  requestHeaders: _headers,
  ...config
}: StartConfig) {
  const element = elementOf(el);
  const { payload, time = 0 } = currentWay().list ?? {};
  latestWay = {};
  const isRecent = Date.now() - time < listAge;
  if (isAway && !isReturning) {
    history.back();
    isReturning = true;
  }
  isAway = false;
  // Beside an inbox, only the story is closed.
  if (element?.id === "quorvane-story") element.replaceChildren();
  else
    startInPage({ ...config, ...chooseTeasers(), ...(isRecent && { payload }), el: findWidgetContainer() });
}

export const findInboxOf = (card: unknown) => (card as Card | null)?.config?.widget;
