/**
 * What a bank adds to the pages: its texts and currency in the languages of its customers, and what only its own app
 * can open. It is loaded between the event delegate and the script that starts the widgets.
 */
import { getUrlParameter, type NavigationData, quorvane, readOwn, texts } from "#core";
import type { EventDelegate } from "../event-delegate";
import { hebrew } from "../hebrew";

declare global {
  interface Window {
    EventDelegate: typeof EventDelegate;
  }
}

const lang = getUrlParameter("lang") === "he" ? "he" : "en";

texts.overrideLanguageTexts("en", {
  generatingInsights: "Getting your insights…",
  generateInsightsFailed: "We couldn't get your insights",
});
// What has no Hebrew text yet stays English.
texts.overrideLanguageTexts("he", { ...texts.texts.en, ...hebrew });
quorvane.setProjectConfiguration({
  currencySymbol: lang === "he" ? "₪" : "$",
  // A budget is close to its limit when four fifths of it are spent.
  entitySelector: { icons: alertAt(0.8), cards: alertAt(0.8) },
});

function alertAt(alertThreshold: number) {
  return { configOptions: { alertThreshold } };
}

document.title = { en: "Insights", he: "תובנות" }[lang];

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
    payments: "עסקאות",
    savingsGoals: "יעדי חיסכון",
    standingOrders: "הוראות קבע",
    subscription: "המינוי שלך",
  },
};

const notes = {
  en: { text: "In your bank's app, this opens:", close: "Close" },
  he: { text: "באפליקציה של הבנק ייפתח כאן העמוד:", close: "סגירה" },
};

function showNote(page: string) {
  const note = document.createElement("dialog");
  note.className = "bank-note";
  note.dir = lang === "he" ? "rtl" : "ltr";
  const text = document.createElement("p");
  const name = document.createElement("strong");
  name.textContent = page;
  text.append(`${notes[lang].text} `, name);
  const button = document.createElement("button");
  button.textContent = notes[lang].close;
  button.addEventListener("click", () => note.close());
  note.addEventListener("close", () => note.remove());
  note.append(text, button);
  document.body.append(note);
  note.showModal();
}

window.EventDelegate = class extends window.EventDelegate {
  override navigateToPage(navigation: NavigationData) {
    super.navigateToPage(navigation);
    const page = readOwn(pages[lang], String(navigation.data.navigateTarget));
    if (page) showNote(page);
  }
};
