/*
 * Runs the README's examples as they are written, so that the documentation cannot drift from the
 * code. `findExample` takes the code blocks out of the text, and the tests serve them as the page,
 * script and styles of a bank's site. The page then works against the sample host under the policy
 * that the README itself recommends. The last test compares the versions and file paths in the
 * text with the project.
 */
import { existsSync, readFileSync } from "node:fs";
import { expect, test } from "vitest";
import { engines } from "../../package.json";
import { oldestWebViews } from "../../tools/compile.js";
import { findCard, recordErrors, recordRequests, useHost } from "./host";

const host = useHost();
const readme = readFileSync("README.md", "utf8");

/** The code of an example in the README, by its language. */
const findExample = (language: string, index = 0) =>
  readme.split(`\`\`\`${language}\n`)[index + 1]?.split("```")[0] ?? "";

/** The policy that the README names for its page. If it names none, the page may load nothing. */
const policy = readme.match(/`(default-src [^`]+)`/)?.[1] ?? "default-src 'none'";

const script = findExample("js");
/** The same page of a bank that sends requests in its own way. */
const scriptWithBridge = `
  const send = async (request, headers) =>
    (await fetch("/quorvane/execute", { method: "POST", headers, body: JSON.stringify(request) })).json();
  const bank = { send };
  ${findExample("js", 1)}
  ${script.replace(/pserverUrl: .*/, "pDelegate: new Bridge(),")}`;

/** With these values the examples are used unchanged. */
const inReadme = { build: "primary", customer: "anna" };

test.each([
  { ...inReadme, script },
  { build: "second", customer: "tom", script: scriptWithBridge },
])(
  "the README's page leads from the inbox to a story, an answer and a saved budget, in the $build build",
  async ({ build, customer, script }) => {
    const page = await host.newPage();
    const errors = recordErrors(page);
    const requests = recordRequests(page);
    const serve = (path: string, contentType: string, example: string) => {
      // Build and customer are replaced by their plain words wherever they occur in an example.
      // For the first row this changes nothing.
      const body = example.replaceAll(inReadme.build, build).replaceAll(inReadme.customer, customer);
      const headers = { "Content-Security-Policy": policy };
      return page.route(path, (route) => route.fulfill({ body, contentType, headers }));
    };
    await serve("**/app/insights.html", "text/html", findExample("html"));
    await serve("**/app/insights.js", "text/javascript", script);
    await page.goto("/app/insights.html");

    await page.getByText("You spent more on groceries").click();
    await page.getByText("By the 18th you usually spend").waitFor();
    await page.locator(".pstory-title-close").click();

    // The budget that was tapped on the card is selected in its story.
    await findCard(page, "budgets").getByRole("button", { name: "Dining" }).click();
    await page.getByText("Dining: $56 left").waitFor();
    await page.locator(".pstory-title-close").click();

    await findCard(page, "budgets").getByRole("button", { name: "Manage budgets" }).click();
    await page.locator(".quorv-recommended-categories .quorv-budget-amount-button").click();
    await page.keyboard.press("Enter");
    await page.locator(".quorv-subscribed-categories").getByText("Entertainment").waitFor();
    // Going back leads from the budgets to the inbox, which the next steps need.
    await page.goBack();

    await findCard(page, "payment-question").getByText("Eating out", { exact: true }).click();
    // The answer is looked for among the requests, because the card alone would not prove that it
    // was sent.
    await expect.poll(() => requests).toContainEqual(expect.objectContaining({ value: "dining" }));

    await page.getByText("Five dinners out in April").click();
    await page.getByText("See your budgets").click();
    // Entertainment was added in an earlier step. Finding it on a newly opened page shows that the
    // budget was saved.
    await page.locator(".quorv-subscribed-categories").getByText("Entertainment").waitFor();
    await page.goBack();
    await page.getByText("Five dinners out in April").waitFor();
    expect(errors).toEqual([]);
  },
);

test("the README's example of another country has its language, dates and amounts", async () => {
  const page = await host.newPage();
  const errors = recordErrors(page);
  const serve = (path: string, contentType: string, body: string) =>
    page.route(path, (route) => route.fulfill({ body, contentType }));
  await serve("**/app/insights.html", "text/html", findExample("html"));
  // The country example runs before the main script, in which the first "en" becomes "it".
  await serve("**/app/insights.js", "text/javascript", findExample("js", 3) + script.replace('"en"', '"it"'));
  await page.goto("/app/insights.html");
  await page.getByRole("tab", { name: "Da leggere" }).waitFor();
  await page.getByText("You spent more on groceries").click();
  await page.getByText("Ti è stato utile?").waitFor();
  const story = await page.locator(".pstory-frame").innerText();
  // The insight's title stays English, as it comes from the server. Amounts, dates and month names
  // are the parts that must follow the country.
  for (const text of ["557,70 €", "15/05/2026", "mag"]) expect(story).toContain(text);
  expect(errors).toEqual([]);
});

test("a page with the README's colours has them while it loads", async () => {
  const page = await host.newPage();
  // No script can run, so the colour can come from the style sheets alone.
  await page.route("**/*.js", (route) => route.abort());
  await page.goto("/primary/web.html");
  await page.addStyleTag({ content: findExample("css") });
  const ground = await page.getByRole("main").evaluate((main) => getComputedStyle(main).backgroundColor);
  expect(ground).toBe("rgb(13, 21, 29)");
});

test("the versions and files in the README exist", () => {
  // Just the first run of other characters is removed, so a name such as "safari16.4" would keep
  // its point and become "16.4".
  const [chrome, safari] = oldestWebViews.map((name) => name.replace(/\D+/, ""));
  expect(readme).toContain(`Node.js ${engines.node.replace(">=", "")} or newer`);
  expect(readme).toContain(`Chrome ${chrome} and Safari ${safari}`);
  const files = [...readme.matchAll(/`((?:src|host|tests|samples|editor-page)\/[^`]*)`/g)].map(
    ([, file]) => file,
  );
  // If the pattern matched nothing, the next check would pass without testing a single file.
  expect(files.length).toBeGreaterThan(20);
  expect(files.filter((file) => !existsSync(String(file)))).toEqual([]);
});
