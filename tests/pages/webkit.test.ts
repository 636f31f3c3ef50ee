/*
 * Runs the widgets in WebKit and checks what can differ between browser engines: layout,
 * scrolling, typing and pictures for PDF files. Chromium takes part in the first test only, as the
 * model for the layouts. The functions that run in the page are sent there as source text, so they
 * can use nothing of this module but the one argument they get. The tests share one WebKit page,
 * so each loads its address anew, and one that resizes the window has to restore it.
 */
import type { Page } from "playwright";
import { describe, expect, onTestFinished, test, vi } from "vitest";
import { SampleServer } from "../../tools/sample-server.js";
import { hasWebKit } from "../../tools/setup.js";
import { phone, useHost, webPage } from "./host";
import { useWebKit } from "./webkit";

const host = useHost();
const webKit = useWebKit();

/**
 * The starts go to startWidget as they are, so further members such as lang or userId reach the
 * widget too.
 */
interface Screens {
  device: string;
  width: number;
  starts: { widgetType: string; insightId?: string }[];
}

/** Opens each screen in a frame of its own, as wide as a phone or a computer. */
async function openScreens({ device, width, starts }: Screens) {
  const open = async (start: Screens["starts"][number]) => {
    const frame = document.createElement("iframe");
    // The name later begins each line of readLayouts. Stories share a widget type, so they go by
    // the id of their insight.
    frame.name = start.insightId ?? start.widgetType;
    frame.src = "index.html";
    // All frames lie on top of each other in the same corner. The width of the frame, not of the
    // window, decides how its screen is laid out.
    frame.style.cssText = `position: fixed; top: 0; left: 0; width: ${width}px; height: 844px`;
    document.body.append(frame);
    await new Promise((resolve) => frame.addEventListener("load", resolve));
    const { quorvane, Quorvane } = Object(frame.contentWindow);
    // Sets the device before the widget starts, so both engines draw for the same one whatever
    // their user agents say.
    Quorvane.utils.quorvBrowserDetector.setDeviceType(device);
    quorvane.startWidget(start);
  };
  await Promise.all(starts.map(open));
  // The answers below a chat come last, after most of a second.
  await new Promise((resolve) => setTimeout(resolve, 1000));
}

/**
 * How each part of the screens stands to the one before it. Sizes differ a little, since letters do. Words in a text may
 * begin another line, and empty parts can't be seen.
 */
function readLayouts() {
  // Boxes may overlap by less than 2 pixels and still count as apart: a bottom of 101 is above a
  // top of 100, a bottom of 102 is not. Vertical order is tested first, so boxes that lie
  // diagonally are "above" or "below". Those that overlap more in both directions are "over".
  const compare = (one: DOMRect, other: DOMRect) => {
    if (one.bottom < other.top + 2) return "above";
    if (other.bottom < one.top + 2) return "below";
    if (one.right < other.left + 2) return "left of";
    if (other.right < one.left + 2) return "right of";
    return "over";
  };
  // An element without a class reads as "div.undefined", which does no harm, since it is the same
  // in both engines.
  const nameOf = ({ localName, classList }: Element) => `${localName}.${classList[0]}`;
  return [...document.querySelectorAll("iframe")].flatMap(({ name, contentDocument }) => {
    // The plus sign picks elements that follow a sibling, so the element before each of them
    // exists. The exceptions concern the later element of a pair; the earlier one may still be a
    // span or an empty div.
    const parts = contentDocument?.querySelectorAll("body * + :not(span, div:empty, text *)") ?? [];
    return [...parts].map((part) => {
      const before = part.previousElementSibling as Element;
      const place = compare(before.getBoundingClientRect(), part.getBoundingClientRect());
      return `${name}: ${nameOf(before)} ${place} ${nameOf(part)}`;
    });
  });
}

/** Opens a story with cards of accounts: one in view at a time, and below them small ones in a row that scrolls. */
function openAccounts(lang: string) {
  const { quorvane, Quorvane } = Object(window);
  // Blocks of this type with the class "row" are drawn by the block class named here. The second
  // block below asks for it, the first does not.
  const row = { class: "row", blockClass: "AccountSelectorBlockASNT4" };
  Quorvane.story.PBlockFactory.registerBlock("account-selector", row);
  const selector = { type: "account-selector", src: "accounts", default: "1" };
  const blocks = [selector, { ...selector, class: "row" }];
  const rows = [1, 2, 3, 4, 5].map((id) => [id, "Main", "12-345-678901", "checking"]);
  // Each row follows the order of cols. The default "1" of the selector names the first account by
  // its id.
  const accounts = { type: "PTable", cols: ["id", "name", "accountNumber", "accountType"], rows };
  const payload = { story: { dialogs: [{ id: "only", blocks }] }, facts: { accounts }, text: {} };
  quorvane.startWidget({ widgetType: "story-widget", deviceType: "web", userId: "anna", lang, payload });
}

/** The width of the row without its cards, and whether the name of an account ends at the right, as its number. */
function readAccounts() {
  // A range around the contents measures what is inside an element. The element's own box may be
  // wider than its text, and would hide at which side the text stands.
  const edges = (selector: string) => {
    const range = document.createRange();
    range.selectNodeContents(document.querySelector(selector) as Element);
    return range.getBoundingClientRect();
  };
  const row = "#quorv-account-selector-asnt4-cards-wrapper";
  // The scroll width counts the cards and the space around them, the range only the cards, so the
  // difference is the space at both ends together.
  const space = (document.querySelector(row)?.scrollWidth ?? 0) - edges(row).width;
  const [name, number] = ["name", "number"].map((part) => edges(`.quorv-selected .quorv-account-${part}`));
  // The name and the number differ in length, so their right ends meet only if both are aligned to
  // the right.
  return { space, isAtRight: name?.right === number?.right };
}

/** Saves an element as a PDF file, and reads a row of pixels of its page: how dark each is, from 0 to 255. */
async function readPrinted(content: string) {
  const style = "width: 407px; height: 40px; box-shadow: 0 1px 4px";
  document.body.innerHTML = `<main style="${style}">${content}</main>`;
  const pictures: HTMLCanvasElement[] = [];
  const { toDataURL } = HTMLCanvasElement.prototype;
  // Keeps each canvas that is turned into a picture, and still returns the real result, so the
  // export goes on as usual. It has to be a function with its own "this", which is the canvas. The
  // change lasts until the next page is loaded.
  HTMLCanvasElement.prototype.toDataURL = function (...options) {
    pictures.push(this);
    return toDataURL.apply(this, options);
  };
  const { print } = Object(globalThis).Quorvane.utils;
  await new Promise((callback) => {
    print.printHtmlToPdf({ parent: "main", fileName: "story", format: ".pdf", callback });
  });
  const picture = pictures.at(-1);
  // Reads a strip one pixel high, 50 pixels below the top of the last picture. Without a picture
  // the row is empty.
  const { data = [] } = picture?.getContext("2d")?.getImageData(0, 50, picture.width, 1) ?? {};
  // A pixel takes four bytes, and the first, its red, is enough for black, white and grey. Black
  // has 0 and gives 255, white has 255 and gives 0.
  return Array.from({ length: data.length / 4 }, (_, i) => 255 - (data[4 * i] ?? 0));
}

/**
 * Gives no number while the card isn't in the document, and the polls in the tests then try again.
 */
const topOfQuiz = () =>
  document.querySelector("#quorv-teaser-template_savings-quiz")?.getBoundingClientRect().top;

/** Opens the story of a card that is at the lower edge of the screen. */
function openAtLowerEdge(card: HTMLElement) {
  // Scrolls at once, so that no movement is under way when the card is clicked.
  card.scrollIntoView({ block: "end", behavior: "instant" });
  // Clicks from within the page, because the click of the driver would first bring the card to the
  // middle of the screen.
  card.querySelector<HTMLElement>("[tabindex='0']")?.click();
}

/** Once the list stands still, its first card gets higher, as when a picture arrives late. */
async function enlargeFirstCard() {
  const findCard = () => document.querySelector<HTMLElement>(".quorv-teaser-template");
  const isComplete = () => findCard() && [...document.images].every(({ complete }) => complete);
  // Counts five frames in which the card is there and the pictures are loaded. Other frames don't
  // count, so the loop waits as long as it must.
  for (let frames = 0; frames < 5; ) {
    await new Promise(requestAnimationFrame);
    if (isComplete()) frames += 1;
  }
  Object(findCard()).style.height = "900px";
}

describe.skipIf(!hasWebKit())("in WebKit, the engine of Safari,", () => {
  // Each row changes the build, the direction of the text, the device and the width together, so
  // two runs cover both values of each.
  test.each([
    ["primary", "he", "quorv-mobile", 390],
    ["second", "en", "quorv-desktop", 1200],
  ])("all screens of the %s build look as in Chromium, in %s on %s", async (build, lang, device, width) => {
    // The sample answer only supplies the ids, so that each insight in the inbox gets a story
    // screen of its own.
    const { insights } = new SampleServer().answer({ type: "getInboxInsights", lang }, "anna");
    const starts = [
      { widgetType: "teaser-widget" },
      { widgetType: "teaser-widget-carousel" },
      { widgetType: "manage-budgets" },
      ...insights.map(({ id }: { id: string }) => ({ widgetType: "story-widget", insightId: id })),
    ].map((start) => ({
      ...start,
      lang,
      userId: "anna",
      deviceType: "web",
      pserverUrl: "/quorvane/execute",
    }));

    // Playwright's page and the WebDriver page have these two methods in common, so the same steps
    // can drive both. Chromium stands first, which makes its layouts the expected ones.
    const pages: Pick<Page, "goto" | "evaluate">[] = [await host.newPage(), webKit];
    const open = async (page: (typeof pages)[number]) => {
      await page.goto(host.address(`/${build}/index.html`));
      await page.evaluate(openScreens, { device, width, starts });
    };
    await Promise.all(pages.map(open));
    const compare = async () => {
      const [expected, layouts] = await Promise.all(pages.map((page) => page.evaluate(readLayouts)));
      expect(layouts).toEqual(expected);
    };
    // The screens may settle at different times in the two engines. Both are read again on each
    // try, until they agree or 30 seconds are over.
    await vi.waitFor(compare, { timeout: 30_000, interval: 500 });
  });

  test("a customer opens a quiz from the inbox, answers it, rates it and goes back", async () => {
    await webKit.goto(host.address(webPage("primary", { userId: "safari" })));
    await webKit.click(".quorv-teaser-template", "One question about saving");
    await webKit.click(".pstory-button", "About $14,725");
    await webKit.find(".pstory-dialog-content", "That's right");
    // The click goes to the label after the fourth input, and the next line checks that this chose
    // the input itself.
    await webKit.click(".quorv-rating-input:nth-of-type(4) + label");
    await webKit.find(".quorv-rating-input:nth-of-type(4):checked");
    await webKit.click(".pstory-title-close");
    await webKit.find(".quorv-teaser-template", "One question about saving");
  });

  test("the card of a closed story stays in its place while a card above it gets higher", async () => {
    await webKit.goto(host.address(webPage("primary", { userId: "safari" })));
    await webKit.find(".quorv-teaser-template", "One question about saving");
    // find has just brought the card to the middle. The click below does the same again, so this
    // is also its place when the story opens.
    const top = await webKit.evaluate(topOfQuiz);
    await webKit.click(".quorv-teaser-template", "One question about saving");
    await webKit.click(".pstory-title-close");
    await webKit.evaluate(enlargeFirstCard);
    // Safari scrolls by whole pixels.
    await expect.poll(() => webKit.evaluate(topOfQuiz)).toBeCloseTo(top, -1);
  });

  test("the card of a closed story is in view also after the phone was turned", async () => {
    await webKit.goto(host.address(webPage("primary", { userId: "safari" })));
    const card = await webKit.find(".quorv-teaser-template", "One question about saving");
    // The driver turns the reference from find back into the element when it is passed as an
    // argument.
    await webKit.evaluate(openAtLowerEdge, card);
    await webKit.click(".pstory-title-close");
    // The window will be 390 pixels high after the turn. The card now begins lower than that, so
    // it is out of view unless the page scrolls to it.
    await expect.poll(() => webKit.evaluate(topOfQuiz)).toBeGreaterThan(390);
    // Registered before the window is turned, so the later tests get the phone's size back even if
    // this one fails.
    onTestFinished(() => webKit.resize(phone.viewport));
    await webKit.resize({ width: 844, height: 390 });
    await expect.poll(() => webKit.evaluate(topOfQuiz)).toBeLessThan(390);
  });

  test("a typed amount replaces the one that a budget had", async () => {
    await webKit.goto(host.address(webPage("primary", { userId: "safari", teasersView: "Budgets" })));
    await webKit.click("[data-category-id=Clothing] .quorv-budget-amount");
    // The last character is the code for the Enter key in WebDriver. The amount must then read
    // $125, without digits of the old one.
    await webKit.type("125\uE007");
    const readAmount = () =>
      document.querySelector("[data-category-id=Clothing] .quorv-placeholder")?.textContent;
    await expect.poll(() => webKit.evaluate(readAmount)).toBe("$125");
  });

  test.each(["en", "he"])(
    "accounts have space on both sides, and each name begins above its number, in %s",
    async (lang) => {
      await webKit.goto(host.address("/primary/index.html"));
      await webKit.evaluate(openAccounts, lang);
      await webKit.find(".quorv-card");
      const { space, isAtRight } = await webKit.evaluate(readAccounts);
      // A precision of -1 accepts a difference of less than 5, so the space may lie between 35 and
      // 45 pixels.
      expect(space).toBeCloseTo(2 * 20, -1);
      expect(isAtRight).toBe(lang === "he");
    },
  );

  // Loading the page anew also removes the content and the changed canvas method that an earlier
  // call left behind.
  const printRow = async (content: string): Promise<number[]> => {
    await webKit.goto(host.address("/primary/index.html"));
    return webKit.evaluate(readPrinted, content);
  };

  test("amounts beside each other are so in a PDF file too", async () => {
    const amount = '<div class="quorv-textbox-bx1"><div style="height: 40px; background: #000"></div></div>';
    const row = await printRow(`<div class="quorv-textboxes-bx1-wrapper">${amount.repeat(3)}</div>`);
    // The 20th pixel from the right end is black only if the filling of an amount reaches that
    // far.
    expect(row.at(-20)).toBe(255);
  });

  test("a page of a PDF file is sharp and has its edges, also if they are shadows on the screen", async () => {
    const text = '<div style="width: 100px; height: 40px; margin-left: 100px; background: #000"></div>';
    const row = await printRow(`<div style="box-shadow: inset 0 0 0 1px #000">${text}</div>`);
    // The frame is drawn by an inset shadow alone, so a fully black pixel at the edge shows that
    // the shadow became a real line.
    expect(row[1]).toBe(255);
    // A blurred picture would have grey pixels around each edge of the black block. Up to four are
    // accepted.
    expect(row.filter((darkness) => darkness > 0 && darkness < 255).length).toBeLessThanOrEqual(4);
  });

  test("a chosen column has no line at its end in a PDF file", async () => {
    const column = '<div class="quorv-bar quorv-selected quorv-selected-animated"></div>';
    // The margin of 14 and the height of 26 pixels fill the 40 of the page, so the column ends at
    // its lower edge. Black as the end colour would make a line there stand out as 255.
    const style = "--quorv-end: #000; height: 26px; margin-top: 14px";
    const row = await printRow(`<div class="quorv-bar-wrapper" style="${style}">${column}</div>`);
    expect(Math.max(...row)).toBeLessThan(255);
  });
});
