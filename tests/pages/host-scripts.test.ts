/*
 * Checks what the page of a host may do with the library: load its scripts twice, call its
 * carousel, and replace its templates, block classes, skins and widgets. A test opens a small page
 * through openPage and then runs code in it that is written as text, the way a host's own script
 * would run. Values from this side are put into that text as JSON, and only plain results come
 * back for comparison. Replacements are made after the scripts have loaded but before anything is
 * drawn, so the library has to look up templates and classes when it draws and not keep the ones
 * it started with.
 */
import { describe, expect, test } from "vitest";
import { builds, useHost } from "./host";
import { start, storyOf } from "./story-page";
import { templateContext } from "./template-context";

const host = useHost();

/**
 * The order counts, since the widgets need the API before them. Both openPage and the test that
 * adds the scripts again follow it.
 */
const names = ["quorvane-api", "quorvane-widgets", "event-delegate"];

/** A host's page with the scripts of a build. The tests pass the host's own scripts as text. */
async function openPage(build: string, content = "") {
  // The page exists only as this route, but it lies in the folder of the build, so the relative
  // names load the scripts of that build. They come after the content, whose elements therefore
  // exist when the scripts run. After goto the globals of the library are ready.
  const page = await host.newPage();
  const scripts = names.map((name) => `<script src="${name}.js"></script>`).join("");
  const body = `<!doctype html><link rel="stylesheet" href="quorvane.css">${content}${scripts}`;
  await page.route("**/host.html", (route) => route.fulfill({ body, contentType: "text/html" }));
  await page.goto(`/${build}/host.html`);
  return page;
}

/**
 * The text of a card is its id, so the title of the page can later tell which card is selected.
 */
const cards = (attributes = "") =>
  [1, 2, 3, 4].map((id) => `<div class="quorv-carousel-item" pstory-id="${id}" ${attributes}>${id}</div>`);

/**
 * The button in front gives the focus a known place, from which a single Tab leads into the
 * carousel.
 */
const carousel = (items: string[]) => `
  <button id="before">Before</button>
  <div id="carousel"><div class="quorv-carousel-outer-wrapper">
    <div class="quorv-carousel-inner-wrapper">${items.join("")}</div>
  </div></div>`;

describe.each(builds)("on a page of the %s build", (build) => {
  test.each([
    ["bindMultiCarouselEventsForAnimation", ""],
    ["bindMultiCarouselEventsForAnimation", 'tabindex="0"'],
    ["bindCarouselEventsForAnimation", ""],
  ])("%s takes a set of elements, and the arrow keys move its cards %s", async (engine, attributes) => {
    const page = await openPage(build, carousel(cards(attributes)));
    // The engine gets a whole list of elements, not a single one. With no animation time, the
    // callback soon writes the text of the selected card to the title, which is all that the test
    // reads.
    await page.evaluate(`new Quorvane.utils.carouselAnimation.${engine}(
      document.querySelectorAll("#carousel"),
      { animateDuration: 0, afterCarouselEnd: () => { document.title = document.querySelector(".quorv-selected").textContent; } },
    )`);
    await page.focus("#before");
    await page.keyboard.press("Tab");
    // ArrowLeft leads on to card 2 and then 3, and ArrowRight leads back to 2. Each step expects
    // another title than the one before, so a poll can't pass with an old one.
    for (const [key, card] of [
      ["ArrowLeft", "2"],
      ["ArrowLeft", "3"],
      ["ArrowRight", "2"],
    ] as const) {
      await page.keyboard.press(key);
      await expect.poll(() => page.title()).toBe(card);
    }
  });

  test("scripts that a site adds again have no effect", async () => {
    const page = await openPage(build);
    // This text is evaluated twice: once to keep the objects in a global, and again after the
    // scripts were added a second time. The objects must be identical, not just alike, or a host
    // would lose what it had changed or registered in them. The check for a value keeps two
    // undefined parts from counting as equal.
    const parts = "[quorvane, Quorvane.core, Quorvane.story.PStory, EventDelegate]";
    await page.evaluate(`globalThis.first = ${parts}`);
    for (const name of names) await page.addScriptTag({ url: `${name}.js` });
    expect(await page.evaluate(`${parts}.every((part, i) => part && part === first[i])`)).toBe(true);
  });

  test("every template accepts any context of a host, also an empty one", async () => {
    const page = await openPage(build);
    // Tries each template with five contexts and collects faults instead of stopping at the first.
    // A fault is an exception, or output that contains "undefined", "NaN" or "[object", reported
    // with up to 40 characters before it and 20 after it. The backslash is doubled because the
    // pattern is inside a template string.
    const faults = await page.evaluate(`(() => {
      const known = ${JSON.stringify(templateContext)};
      // With several series, a month is a list of bars that also has the fields of a month.
      const [bar] = known.series;
      const withSeries = { ...known, isSeries: true, series: [Object.assign([bar, bar], bar)] };
      const faults = [];
      for (const [id, template] of Object.entries(Quorvane.UI.TemplateEngine.templates)) {
        for (const context of [undefined, null, {}, known, withSeries]) {
          try {
            const [odd] = template(context).match(/.{0,40}(undefined|NaN|\\[object).{0,20}/) ?? [];
            if (odd) faults.push(id + " prints " + odd);
          } catch (error) {
            faults.push(id + ": " + error);
          }
        }
      }
      return faults;
    })()`);
    expect(faults).toEqual([]);
  });

  test("our templates print the fields that hosts know", async () => {
    const page = await openPage(build);
    const context = JSON.stringify(templateContext);
    // Gives the markup of a single template for the known context, without a renderer or a block
    // around it.
    const print = (id: string) =>
      page.evaluate(`Quorvane.UI.TemplateEngine.templates["pstory-block-${id}"](${context})`);
    const picture = 'src="/pictures/icons/food.svg"';
    // The flag "s" lets the dots cross line breaks. The pattern also fixes the order: first the
    // picture, then the amount, then the label.
    expect(await print("textboxes-bx1")).toMatch(new RegExp(`${picture}.*[$]9.*Label`, "s"));
    expect(await print("image")).toContain(picture);
    expect(await print("pure-bar-chart-bc2")).toMatch(/[$]900.*So far.*indicator-type-mtd-5.*"4">Apr<\/li>/s);
    expect(await print("comparable-chart-cc2")).toMatch(/col-mode-in.*Money in.*"selected, April"/s);
    // In the first build this class is misspelt, and style sheets of hosts use it.
    const container = build === "second" ? "pstory-block-container" : "pstory-block-contanier";
    for (const id of ["bar-chart-collapse", "entity-selector", "entity-sub-transactions-el3"]) {
      expect(await print(id)).toContain(`class="${container}"`);
    }
  });

  test("a host's own templates get these fields from our blocks", async () => {
    const page = await openPage(build, '<div id="stage"></div>');
    // The replaced templates print only the fields they receive, so the paragraphs show what the
    // blocks hand over. The function bars gives two entries for a month, In and Out. The chart
    // with several series gets both for each month, the single one only the first.
    const shown = await page.evaluate(`(() => {
      const { templates } = Quorvane.UI.TemplateEngine;
      const frame = (...texts) => '<p class="pstory-block-frame">' + texts.join(" ") + "</p>";
      templates["pstory-block-textboxes-bx1"] = ({ config, assetDirectory, assetExtension }) =>
        frame(config.renderBoxIcons, assetDirectory, assetExtension);
      templates["pstory-block-comparable-chart-cc2"] = ({ isSeries, staticTexts, series }) =>
        frame(isSeries, staticTexts.text1, staticTexts.text2Mode, ...series.map(({ displayLabel }) => displayLabel));
      templates["pstory-block-month-picker"] = ({ series }) =>
        frame(...series.map(({ category, selected, accLabel }) => category + ": " + selected + " " + accLabel));

      const bars = (category) => [
        { category, value: 9, mode: "In" },
        { category, value: 7, mode: "Out" },
      ];
      const columns = { type: "bar-chart", categories: ["Apr", "May"] };
      const stage = document.querySelector("#stage");
      new Quorvane.story.PBlockRenderer({}).renderBlocks(stage, [
        { type: "textboxes", options: [{ image: "food" }] },
        { ...columns, subType: "multi", seriesLabels: ["In", "Out"], series: [bars(4), bars(5)] },
        { ...columns, subType: "single", series: [bars(4)[0], bars(5)[0]] },
      ]);
      return [...stage.querySelectorAll("p")].map(({ textContent }) => textContent);
    })()`);
    // One text for each of the three blocks, in their order. In the last one, category 4 is read
    // out as April and 5 as May, and the later month is the selected one.
    expect(shown).toEqual([
      "true category_icons svg",
      "true inflows out Apr May",
      expect.stringMatching(/^4: false April, .* 5: true May, /),
    ]);
  });

  test("a host's own list of months chooses the months of our chart", async () => {
    const page = await openPage(build, '<div id="stage"></div>');
    // The list of the host wraps each label in a further element, and the click lands on that one,
    // so the chart has to find the list item around it. Backticks and dollar signs are escaped so
    // that the inner template is filled in by the page and not here.
    const chosen = await page.evaluate(`(() => {
      Quorvane.UI.TemplateEngine.templates["pstory-block-month-picker"] = ({ series }) => \`
        <ul class="quorv-month-picker-container">
          <div class="pstory-month-picker-selected-tab"></div>
          \${series.map(({ displayLabel }) => "<li><b>" + displayLabel + "!</b></li>").join("")}
        </ul>\`;
      const stage = document.querySelector("#stage");
      const series = [{ value: 9, label: "$9" }, { value: 7, label: "$7" }];
      const chart = { type: "bar-chart", subType: "single", categories: ["Apr", "May"], series };
      new Quorvane.story.PBlockRenderer({ notifyEvent() {} }).renderBlocks(stage, [chart]);
      const read = () =>
        ["li.quorv-selected", ".quorv-month-amount"].map((part) => stage.querySelector(part).textContent);
      const first = read();
      stage.querySelector("li b").click();
      return [first, read()];
    })()`);
    // At first the last month is chosen, May with $7. The click on the first label then moves both
    // the selection and the amount to April with $9.
    expect(chosen).toEqual([
      ["May!", "$7"],
      ["Apr!", "$9"],
    ]);
  });

  test("a host can replace a part that several of our templates use", async () => {
    const page = await openPage(build);
    // Each key is the part that the host replaces, and its value is a template of ours that
    // contains this part.
    const parts = {
      "pstory-block-month-picker": "pstory-block-pure-bar-chart",
      "pstory-block-account-selector-inner-card": "pstory-block-account-selector-new",
      "tmpl-pstory-single-card-asnt2": "pstory-block-account-selector-card-asnt2",
      "tmpl-pstory-calendar-day-CL1": "pstory-block-calendar",
      "tmpl-pstory-calendar": "pstory-block-calendar-cl2",
      "single-budget-category-template": "manage-budgets-template",
    };
    // The part is replaced after our templates were created, so the outer template must look it up
    // by name each time it prints. The object for categories answers both to the index 0 and to
    // "available", which lets one context serve all these templates.
    const shown = await page.evaluate(`(() => {
      const { templates } = Quorvane.UI.TemplateEngine;
      const context = { ...${JSON.stringify(templateContext)}, categories: { 0: "Apr", available: [{}] } };
      return Object.entries(${JSON.stringify(parts)}).map(([part, whole]) => {
        templates[part] = () => "a host's own " + part;
        return templates[whole](context);
      });
    })()`);
    expect(shown).toEqual(Object.keys(parts).map((part) => expect.stringContaining(`own ${part}`)));
  });

  // The second entry is code that is pasted into the page's script after the classes Own and
  // BankSkin are defined.
  test.each([
    ["a class that replaces ours", "story.TableBlockProduct = Own"],
    ["a class that its skin names", "story.BankTable = Own; story.skinController = BankSkin"],
  ])("a story is drawn by %s, and its addTexts counts", async (_name, script) => {
    const page = await openPage(build, '<div id="stage"></div>');
    // In the first case Own takes the place of the class, and the skin stays as it was. In the
    // second, the skin registers tables with the version "TBL-9", the mapping turns this into the
    // path of BankTable, and that is Own. Own extends the earlier class in both cases, because it
    // is defined before the pasted line runs. Its addTexts calls the inherited one first, since it
    // appends to the label that this one sets.
    const shown = await page.evaluate(`(() => {
      const { story, UI } = Quorvane;
      UI.TemplateEngine.templates["pstory-block-table-quorv-txlist1"] = ({ balanceLabel }) =>
        '<p class="pstory-block-frame">' + balanceLabel + "</p>";
      story.PBlockCatalog.blockMapping.table = { "TBL-9": "Quorvane.story.BankTable" };
      class BankSkin extends story.skinController {
        registerBlocks() {
          super.registerBlocks();
          this.registerBlock("table", { version: "TBL-9" });
        }
      }
      class Own extends story.TableBlockProduct {
        addTexts() {
          super.addTexts();
          this.layoutInstructions.balanceLabel += " of the bank";
        }
      }
      ${script};
      const stage = document.querySelector("#stage");
      new story.PBlockRenderer({}).renderBlocks(stage, [{ type: "table", cols: ["id"], rows: [[1]] }]);
      return stage.textContent;
    })()`);
    expect(shown).toMatch(/ of the bank$/);
  });

  const series = [
    { value: 9, label: "$9", category: 0 },
    { value: 7, label: "$7", category: 1 },
  ];
  const chart = { blockId: "chart", type: "line-chart", series, categories: ["Apr", "May"] };
  // A teaser that draws the line chart above, so that a list of insights is enough to make the
  // library create its chart classes.
  const insights = [{ id: "spent", teaserTemplate: "lineChart", teaserBlocks: [chart] }];
  const list = { widgetType: "teaser-widget", payload: { insights } };
  const story = { ...start, payload: storyOf("Hello") };
  // The rating class that the first skin uses has a different name in the second build.
  const rating = build === "second" ? "ZevPRatingCtrl" : "PRatingCtrl";

  // The last entry lists paths below Quorvane, separated by spaces, of classes that must be
  // constructed. The number of the case is in the title because several cases share a skin.
  test.each([
    ["zevSkinControler", list, "teaser.NewlineChartBlock utils.svgChartHelpers.NewLineChartHelper"],
    ["zevSkinControler", story, "processor.PTextTemplate processor.TextBlockProcessor story.TextBlock"],
    [
      "zevSkinControler",
      story,
      `UI.PAppCtrlProduct UI.PStoryWidgetCtrlZEV UI.PLoadingAnimationCtrl UI.${rating}`,
    ],
    ["ProductSkinControler", story, "UI.PAppCtrlProduct UI.PStoryWidgetCtrlProduct UI.PRatingCtrl"],
    ["PSkinControler", story, "UI.PAppCtrl UI.PStoryWidgetCtrl UI.PRatingCtrl"],
  ])("%s uses the classes that a host puts in place of ours: %#", async (skin, config, names) => {
    const page = await openPage(build, '<div id="quorv-widget-container"></div>');
    // Puts a subclass in the place of each listed class, which removes its path from the set once
    // it is constructed. For "utils.svgChartHelpers.NewLineChartHelper" the reversed path gives
    // the name first, and reduceRight then walks through utils and svgChartHelpers to the object
    // that holds it. Classes that already extend a listed one keep their old base, so constructing
    // them doesn't count. The skin is chosen after the replacements and before the widget starts.
    await page.evaluate(`(() => {
      globalThis.unused = new Set(${JSON.stringify(names.split(" "))});
      for (const path of unused) {
        const [name, ...families] = path.split(".").reverse();
        const family = families.reduceRight((names, key) => names[key], Quorvane);
        family[name] = class extends family[name] {
          constructor(...given) {
            super(...given);
            unused.delete(path);
          }
        };
      }
      Quorvane.story.skinController = Quorvane.story.${skin};
      quorvane.startWidget({ ...${JSON.stringify(config)}, deviceType: "web", lang: "en" });
    })()`);
    // Comparing the remaining paths, and not just their number, makes a failure name the classes
    // that were not used.
    await expect.poll(() => page.evaluate("[...unused]")).toEqual([]);
  });

  test("a host's own story widget decides what the cross does", async () => {
    const page = await openPage(build, '<div id="quorv-widget-container"></div>');
    // The inherited method registers the widgets of the library first, so the later registration
    // of the same type wins. In the other order the host's class would be overwritten. Own does
    // not call the inherited closeHandler, so the cross only changes the title.
    await page.evaluate(`(() => {
      const Skin = Quorvane.story.skinController;
      Quorvane.story.skinController = class extends Skin {
        registerWidgets() {
          super.registerWidgets();
          const { PStoryWidgetCtrlZEV, PWidgetFactory } = Quorvane.UI;
          class Own extends PStoryWidgetCtrlZEV {
            closeHandler() { document.title = "Closed by the bank"; }
          }
          PWidgetFactory.registerWidget("story-widget", { widgetClass: Own });
        }
      };
      quorvane.startWidget({ ...${JSON.stringify(start)}, deviceType: "web", lang: "en", payload: ${JSON.stringify(storyOf("Hello"))} });
    })()`);
    await page.locator(".pstory-title-close").click();
    expect(await page.title()).toBe("Closed by the bank");
  });

  test("blocks of a host can use the methods of the base class", async () => {
    const page = await openPage(build, '<div id="stage"></div>');
    // The block keeps itself in a global, so that the test can pass it data after the first
    // drawing. The data goes from handleQueryData to renderData and on to renderAgain. The picture
    // has an address without an image, which fallbackAsset must replace with the default asset
    // "other". The markup is read in the same run of the script, so this can't wait for an error
    // event of the picture.
    const shown = await page.evaluate(`(() => {
      const { story, utils, UI } = Quorvane;
      UI.TemplateEngine.templates["pstory-block-late"] = ({ text }) =>
        '<p class="pstory-block-frame">' + text + '<img src="data:,"></p>';
      story.PBlockFactory.registerBlock("late", {
        blockClass: class extends story.Block {
          getHtmlTemplateId() { return "late"; }
          getDefaultAssetConfig() { return { ...super.getDefaultAssetConfig(), defaultAssetName: "other" }; }
          afterRender() { globalThis.late = this; }
          renderData(data) { this.renderAgain(data); }
          bindEvents() { this.fallbackAsset(this.frameEl.querySelectorAll("img")); }
        },
      });
      const stage = document.querySelector("#stage");
      new story.PBlockRenderer({}).renderBlocks(stage, [{ type: "late", text: "Soon" }]);
      late.handleQueryData({ text: "Now" });
      return stage.innerHTML;
    })()`);
    // The pattern covers the whole content of the stage: the frame with "Soon" must be gone, and
    // the new frame must have the fallback picture too.
    expect(shown).toMatch(
      /^\s*<p class="pstory-block-frame">Now<img src=".+\/category_icons\/other.svg"><\/p>$/,
    );
    expect(await page.evaluate('"renderAgain" in Quorvane.teaser.Block.prototype')).toBe(true);
  });
});
