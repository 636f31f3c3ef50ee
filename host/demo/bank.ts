/**
 * What a bank adds to the pages: texts and currency in the languages of its customers, and notes instead of pages that
 * only its own app can open. It is loaded after the event delegate, and before the script that starts the widgets.
 */
import {
  closeDialog,
  getUrlParameter,
  monthNames,
  type NavigationData,
  type PlainMap,
  quorvane,
  readOwn,
  texts,
} from "#core";
import type { EventDelegate } from "../event-delegate";
import { hebrew } from "../hebrew";

declare global {
  interface Window {
    EventDelegate: typeof EventDelegate;
  }
}

const lang = getUrlParameter("lang") === "he" ? "he" : "en";
const textDirection = lang === "he" ? "rtl" : "ltr";

texts.overrideLanguageTexts("en", {
  generatingInsights: "Getting your insights…",
  generateInsightsFailed: "We couldn't get your insights",
});
texts.overrideLanguageTexts("he", hebrew);
quorvane.setProjectConfiguration({
  currencySymbol: lang === "he" ? "₪" : "$",
  // A budget is shown as an alert when more than 80 % of it is spent.
  entitySelector: { icons: alertAt(0.8), cards: alertAt(0.8) },
});
// In Israel weeks begin with Sunday.
if (lang === "he") quorvane.setProjectConfiguration({ calendarSunFirst: true });

function alertAt(alertThreshold: number) {
  return { configOptions: { alertThreshold } };
}

// Charts use the same names of months as the texts.
const shortMonths = Object.entries(hebrew).filter(([key]) => key.endsWith("Short"));
Object.assign(monthNames, { "he-short": shortMonths.map(([, name]) => name) });

/** Dates of payments are shown without the year: "May 15". */
const { tranList } = Object(window).Quorvane.story.PBlockConfigObject.blockConfigObjectMapping;
for (const { configOptions } of Object.values<{ configOptions: PlainMap }>(tranList)) {
  configOptions.dateFormat = { en: "MMM d", he: "d בMMMM" }[lang];
}

/** The pages of the app that buttons lead to. */
const pages = {
  en: {
    documents: "Documents",
    disputes: "Disputes",
    insightSettings: "Insight settings",
    payments: "Payments",
    savingsGoals: "Savings goals",
    standingOrders: "Recurring payments",
    subscription: "Your subscription",
  },
  he: {
    documents: "מסמכים",
    disputes: "בירור חיובים",
    insightSettings: "הגדרות התובנות",
    payments: "תנועות",
    savingsGoals: "יעדי חיסכון",
    standingOrders: "הוראות קבע",
    subscription: "המינוי שלך",
  },
};

const notes = {
  en: { text: "In your bank's app, this opens:", close: "Close", back: "Back to insights" },
  he: { text: "באפליקציה של הבנק ייפתח כאן העמוד:", close: "סגירה", back: "חזרה לתובנות" },
};

function showNote(page: string) {
  const note = document.createElement("dialog");
  note.className = "bank-note";
  note.dir = textDirection;
  const text = document.createElement("p");
  const name = document.createElement("strong");
  name.textContent = page;
  text.append(`${notes[lang].text} `, name);
  const button = document.createElement("button");
  button.textContent = notes[lang].close;
  button.addEventListener("click", () => closeDialog(note));
  note.addEventListener("close", () => history.back());
  note.append(text, button);
  document.body.append(note);
  note.showModal();
  history.pushState(history.state, "");
}

// Back closes only the note. The widgets begin to listen later, when a story opens, and would close that too.
addEventListener("popstate", (event) => {
  const note = document.querySelector(".bank-note");
  if (!note) return;
  event.stopImmediatePropagation();
  note.remove();
});

/** The budget screen has no back button, so the app shows its own above it. */
function showBackButton() {
  const bar = document.createElement("nav");
  bar.className = "bank-bar";
  bar.dir = textDirection;
  const button = document.createElement("button");
  button.textContent = notes[lang].back;
  button.addEventListener("click", () => history.back());
  addEventListener("popstate", () => bar.remove(), { once: true });
  bar.append(button);
  document.body.prepend(bar);
}

window.EventDelegate = class extends window.EventDelegate {
  override navigateToPage(navigation: NavigationData) {
    super.navigateToPage(navigation);
    const { navigateTarget } = navigation.data;
    const page = readOwn(pages[lang], String(navigateTarget));
    if (page) showNote(page);
    if (navigateTarget === "manageBudget") showBackButton();
  }
};
