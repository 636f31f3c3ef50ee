/** Prints how fast the widgets are. `npm run bench -- story` measures only what has "story" in its name. */
import { buildAll } from "../build.js";
import { budgets } from "./budgets.js";
import { measureCalendar } from "./calendar.js";
import { charts } from "./charts.js";
import { measureChoice } from "./choice.js";
import { measureExpressions } from "./expressions.js";
import { inbox } from "./inbox.js";
import { measureLeftovers } from "./leftovers.js";
import { measurePages } from "./page.js";
import { measureRefresh } from "./refresh.js";
import { story } from "./story.js";

/**
 * The first two entries are Node and the script's path. Without an argument the part is empty, and
 * since every string includes the empty one, everything runs.
 */
const [, , part = ""] = process.argv;
const pages = [inbox, story, budgets, ...charts].filter(({ name }) => name.includes(part));

await buildAll();
await measurePages(pages);
// Here the argument may be a fragment of the word: "re" runs both expressions and refresh. Each
// run is awaited, so that no two measurements compete for the processor.
if ("choice".includes(part)) await measureChoice();
if ("expressions".includes(part)) await measureExpressions();
if ("calendar".includes(part)) await measureCalendar();
if ("leftovers".includes(part)) await measureLeftovers();
if ("refresh".includes(part)) await measureRefresh();
