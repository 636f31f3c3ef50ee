/**
 * Answers the widgets as the insights server of a bank would, from the files in samples/. They are read at every
 * request, so a file that is dropped in is there at once. What a customer changes is remembered while it runs.
 */
import { readdirSync, readFileSync } from "node:fs";
import { basename, join } from "node:path";

/**
 * @typedef {Record<string, any>} Json
 * @typedef {{ id: string, insights: Map<string, Json>, budgets: Map<string, Json>, corrections: Json[] }} Customer
 *   with what this customer changed: by the id of the insight, by the key of the budget, and of transactions in order
 */

/** @type {Set<string>} */
const reported = new Set();

/** Reports each mistake only once, since files are read at every request. @param {string} mistake */
function report(mistake) {
  if (!reported.has(mistake)) console.error(mistake);
  reported.add(mistake);
}

/** The line of the first mistake in a JSON text. Up to there the text is only incomplete. @param {string} text */
function findMistake(text) {
  const isUnfinished = (/** @type {number} */ length) => {
    try {
      JSON.parse(text.slice(0, length));
      return true;
    } catch (error) {
      const [, position] = /position (\d+)/.exec(String(error)) ?? [];
      return position ? Number(position) === length : String(error).includes("end of JSON");
    }
  };
  let [readable, end] = [0, text.length];
  while (readable < end) {
    const middle = Math.ceil((readable + end) / 2);
    if (isUnfinished(middle)) readable = middle;
    else end = middle - 1;
  }
  return text.slice(0, readable).split("\n").length;
}

/** The JSON files of a folder in samples/, by their names. Invalid ones are left out. @param {string} folder */
function read(folder) {
  /** @type {Map<string, Json>} */
  const samples = new Map();
  const path = join(import.meta.dirname, "../samples", folder);
  for (const file of readdirSync(path).sort()) {
    if (!file.endsWith(".json")) continue;
    const text = readFileSync(join(path, file), "utf8");
    try {
      samples.set(basename(file, ".json"), JSON.parse(text));
    } catch (error) {
      const { message } = /** @type {Error} */ (error);
      report(`samples/${folder}/${file}:${findMistake(text)} is left out: ${message}`);
    }
  }
  return samples;
}

function readInsights() {
  const samples = read("insights");
  for (const [name, { insight }] of samples) {
    if (insight?.id) continue;
    report(`samples/insights/${name}.json is left out: it has no "insight" with an "id"`);
    samples.delete(name);
  }
  return samples;
}

/** The date on the card of an insight. @param {Json} sample @returns {string} */
const dayOf = ({ insight }) =>
  insight.teaserBlocks?.find((/** @type {Json} */ block) => block.blockId === "date")?.date ?? "";

/**
 * What a customer's inbox holds: the insights that the file of the customer's name lists, else all in the customer's
 * language, or in English if it has none, the latest first.
 * @param {string} customerId @param {string} lang @returns {Json[]}
 */
function findInsights(customerId, lang) {
  const all = readInsights();
  const inbox = read("inboxes").get(customerId);
  if (inbox) return inbox.flatMap((/** @type {string} */ name) => all.get(name) ?? []);
  const findIn = (/** @type {string} */ language) =>
    [...all.values()].filter((sample) => (sample.lang ?? "en") === language);
  const inLanguage = findIn(lang);
  return (inLanguage.length > 0 ? inLanguage : findIn("en")).sort((one, other) =>
    dayOf(other).localeCompare(dayOf(one)),
  );
}

/** @param {Map<string, Json>} changes @param {string} id @param {Json} change */
function remember(changes, id, change) {
  changes.set(id, { ...changes.get(id), ...change });
  return {};
}

/** @param {Customer} customer @param {Json} request */
function listInsights(customer, { lang = "en" }) {
  const insights = findInsights(customer.id, lang).map(({ insight }) => {
    return { ...insight, status: customer.insights.get(insight.id)?.status ?? insight.status };
  });
  return { insights, numberOfUnreadInsights: insights.filter(({ status }) => status !== "read").length };
}

/** Layouts of cards that are much higher than others. */
const highCards = ["Calendar", "entitySelector", "pinChart", "transactionFeedback"];

/** A cell may have a text for each language. @param {unknown} cell @param {string} text */
const hasText = (cell, text) =>
  typeof cell === "object" ? Object.values(cell ?? {}).includes(text) : String(cell) === text;

/** Applies the customer's corrections to the transactions of a story. @param {Customer} customer @param {Json} story */
function applyCorrections({ corrections }, story) {
  for (const { cols = [], rows = [] } of Object.values(story.facts ?? {})) {
    if (!cols.includes("id") || !cols.includes("category")) continue;
    for (const { assetAlias, assetId, value } of corrections) {
      const key = assetAlias.endsWith("SingleTx") ? "id" : "device";
      const changed = assetAlias.startsWith("userCategory") ? ["category"] : ["userTag", "userTag2"];
      const targets = changed.map((column) => cols.indexOf(column)).filter((position) => position >= 0);
      for (const row of rows) {
        if (hasText(row[cols.indexOf(key)], assetId)) for (const position of targets) row[position] = value;
      }
    }
  }
  return story;
}

/**
 * Requests whose reply depends on the customer. All other types get the file with their name in samples/replies/.
 * @type {Record<string, (customer: Customer, request: Json) => Json | undefined>}
 */
const answers = {
  /** The insights of a carousel: the latest five whose cards are not high. */
  getInsights(customer, request) {
    const { insights, ...rest } = listInsights(customer, request);
    const lowCards = insights.filter(({ teaserTemplate }) => !highCards.includes(teaserTemplate));
    return { insights: lowCards.slice(0, 5), ...rest };
  },
  getInboxInsights: listInsights,

  getInsightDetails(customer, { insightId }) {
    remember(customer.insights, insightId, { status: "read" });
    const samples = readInsights();
    const story = [...samples.values()].find(({ insight }) => insight.id === insightId)?.story;
    // A story in several languages is in one file. The cards in other languages refer to it by name.
    const storyInLanguage = typeof story === "string" ? samples.get(story)?.story : story;
    return storyInLanguage && applyCorrections(customer, storyInLanguage);
  },

  /** The tag "refuse" shows what happens if a server does not accept a change. */
  updateUserDataAssets({ corrections }, { eventList }) {
    if (eventList.some((/** @type {Json} */ { value }) => value === "refuse")) return undefined;
    corrections.push(...eventList);
    return {};
  },

  getInsightRating: ({ insights }, { id }) => ({ id, rating: insights.get(id)?.rating ?? 0 }),
  updateInsightRating: ({ insights }, { id, rating }) => remember(insights, id, { rating }),
  /** Feedback also marks the insight as read, since it can be given on the card itself. */
  updateInsightFeedback: ({ insights }, { id, feedback }) =>
    remember(insights, id, { feedback, status: "read" }),

  getBudgetsCategories({ budgets }, { lang = "en" }) {
    /** @type {Json[]} */
    const categories = read("replies").get("getBudgetsCategories")?.budgets;
    const inLanguage = categories.map((category) => ({
      ...category,
      budgetKeyDisplayName: category.budgetKeyDisplayName[lang] ?? category.budgetKeyDisplayName.en,
      ...budgets.get(category.budgetKey),
    }));
    return { budgets: inLanguage };
  },

  setBudgetSettings({ budgets }, { settings }) {
    const isBudgeted = settings.budgetActivation !== false;
    return remember(budgets, settings.budgetKey, { ...settings, isBudgeted });
  },
};

export class SampleServer {
  /** @type {Map<string, Customer>} */
  #customers = new Map();

  /** @param {Json} request @param {string} customerId @returns {Json} */
  answer(request, customerId) {
    const customer = this.#customers.get(customerId) ?? {
      id: customerId,
      insights: new Map(),
      budgets: new Map(),
      corrections: [],
    };
    this.#customers.set(customerId, customer);
    const { type } = request;
    const reply = Object.hasOwn(answers, type)
      ? answers[type]?.(customer, request)
      : read("replies").get(type);
    if (reply) return { ok: true, status: "200", ...reply };
    return { ok: false, status: "404", statusMessage: `The samples have no answer to "${type}"` };
  }
}
