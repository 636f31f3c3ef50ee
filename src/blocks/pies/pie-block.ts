import { Donut, showDrawing, splitCentreText } from "#charts";
import {
  fill,
  html,
  mergeLayers,
  pictureAddress,
  prepend,
  putFocus,
  settings,
  storySettings,
  texts,
  watchPictures,
} from "#core";
import { formatAmount, withoutMarkup } from "#processing";
import { Block, type PreparedLayout } from "#story";
import { colorsOf, type Flow, readFlow, restingColorsOf } from "./colors";
import { donutOptions } from "./donut-options";
import { type PieChartLayout, type SliceLayout, sortSlices } from "./processor";
import { describeArrow, describeSlice, sliceInfo, sliceName, spokenLabel } from "./slice-info";
import { defaultOptions, type RingOptions, type RingVersion } from "./versions";

export interface ShownPie extends PieChartLayout, PreparedLayout {
  /** The column that names the icon of a slice. */
  icon?: string;
  /** The ring is in a story that is read from right to left. */
  isRTLMode?: boolean;
}

/** The tab that is chosen in the dialog before, such as "in" or "out" */
const tabAbove = (dialog?: Element | null) =>
  dialog?.previousElementSibling
    ?.querySelector(".pstory-block-tabs .pstory-button.quorv-selected")
    ?.getAttribute("pstory-id");

/** The English text is in dollars. A bank with another currency need not change it. */
function readEmptyAmount() {
  const amount = texts.getText("lblPieStaticAmount");
  return amount === "$0" ? String(withoutMarkup(() => formatAmount(0))) : amount;
}

/** A ring of spending categories. The customer chooses one, and the story continues with it. */
export class PieBlock extends Block<ShownPie, RingVersion> {
  private options!: RingOptions;
  /** The largest first. If nothing was spent, there is one slice that says so. */
  private slices: readonly SliceLayout[] = [];
  private isEmpty = false;
  /** The name of the total, and its amount. */
  private total: readonly string[] = [];
  /** The colours of the chosen slice, used in turn */
  private colors: readonly string[] = [];
  private tab?: string | null;
  /** The colours of a host's skin */
  private palette: readonly string[] = [];
  private donut?: Donut;
  /** To the next and to the previous slice */
  private arrows: readonly HTMLElement[] = [];
  protected override readonly pinning = { setting: "pieChartCollapse", shown: ".pstory-pie-data" } as const;

  // Versions of hosts override the next methods for their own options and colours.

  getPieOptions(): object {
    return this.story.skin.getPieOptions();
  }

  getGraphPalette() {
    const flow = this.tab ?? String(this.layoutInstructions.mode || "out").toLowerCase();
    return this.story.skin.getPieGraphPalette?.(flow) ?? [];
  }

  getPieChartConfigs(): object {
    return mergeLayers(null, { arcs: { filter: {}, cornerRadius: {} } }, this.version.options);
  }

  /** The colours of the chosen slice */
  getPieGraphPalette(flow: Flow) {
    return colorsOf(flow, this.options);
  }

  /** The colours of all other slices */
  getPieGrayColors() {
    const ofSkin = this.story.skin.getPieGrayColors?.() ?? [];
    return ofSkin.length > 0 ? ofSkin : restingColorsOf(this.options);
  }

  /** Settings that no project has changed must not override those of a host's skin or version. */
  private readOptions() {
    const { version, palette } = this;
    const project = version.usesProjectSettings && settings.getConfig("pieChartConfigs");
    const own = [
      this.getPieOptions(),
      palette.length > 0 && {
        inflowColorPalette: palette,
        outflowColorPalette: palette,
        basicColorPalette: palette,
      },
      this.getPieChartConfigs(),
    ];
    const layers = settings.isDefault("pieChartConfigs") ? [project, ...own] : [...own, project];
    return mergeLayers<RingOptions>(null, defaultOptions, ...layers);
  }

  protected override completeLayout() {
    return { isRTLMode: storySettings.isRtl() && settings.readOr("enablePieRTL", true) };
  }

  override beforeRender(el: HTMLElement, layout: ShownPie) {
    super.beforeRender(el, layout);
    this.tab = tabAbove(el.closest(".pstory-dialog-frame"));
    this.palette = this.getGraphPalette();
    this.options = this.readOptions();
    const { slices = [], centerText } = layout;
    this.isEmpty = slices.every(({ value }) => !value);
    if (this.isEmpty) {
      const category = texts.getText("lblPieNoTransaction");
      this.slices = [{ index: 1, value: 1, highlight: false, category }];
      // With an icon in the middle of the ring, this text is not needed.
      const total = [texts.getText("lblPieStaticTitle"), readEmptyAmount()];
      this.total = this.version.icon ? [] : total;
    } else {
      this.slices = sortSlices(slices);
      this.total = splitCentreText(centerText);
    }
  }

  /** Without data for the ring nothing is shown. */
  override render(el: HTMLElement) {
    if (!this.layoutInstructions.slices) return;
    super.render(el);
    const container = this.find(".pstory-pie-chart")[0];
    if (!this.frameEl || !container) return;
    const dialog = el.closest(".pstory-dialog-frame");
    dialog?.classList.add("pstory-dialog-frame-pie");
    const { tab } = this;
    // The id of a tab may contain spaces, and is then several classes.
    if (tab) this.frameEl.className += ` ${tab}`;
    if (this.isEmpty) this.frameEl.classList.add("quorv-empty");
    this.colors = this.getPieGraphPalette(readFlow(tab ?? this.layoutInstructions.mode));
    this.arrows = this.find(".pstory-arrow");
    this.donut = this.drawRing(container);
    this.showSlice(this.donut.chosen ?? 0);
    this.find(".pstory-pie-data")[0]?.classList.toggle("quorv-hide", this.version.info.length === 0);
    this.setThemeClasses();
  }

  protected setThemeClasses() {
    this.addThemeClass("headerColor", "", "pie-texts-color");
  }

  /** What the middle of the ring says, for screen readers. Versions of hosts say more. */
  createDataString() {
    return this.total.map(spokenLabel).join(": ");
  }

  private drawRing(container: HTMLElement) {
    const { slices, total, colors, version, options } = this;
    // A ring without a row for the chosen slice shows the colours of a host on all slices, others if the host says so.
    const isColorful =
      options.arcs.filter?.grayFilter === false
        ? !this.isEmpty
        : this.palette.length > 0 && version.info.length === 0;
    const restingColors = isColorful ? colors : this.getPieGrayColors();
    const shown = slices.map((slice, i) => ({
      category: sliceName(slice),
      value: slice.value,
      color: colors[i % colors.length],
      restingColor: restingColors[i % restingColors.length],
    }));
    const spoken = [texts.getText("accessibilityPieTitle"), this.createDataString()];
    const title = `${spoken.filter(Boolean).join(". ")}.`;
    const donut = new Donut(container, shown, donutOptions(version, options, total), title, (slice) => {
      if (!version.isArch) this.chooseSlice(slice);
    });
    const highlighted = slices.findIndex(({ highlight }) => highlight);
    if (highlighted >= 0) donut.choose(highlighted);
    else if (version.showsFirst && !this.isEmpty) donut.show(0);
    return donut;
  }

  override bindEvents() {
    super.bindEvents();
    for (const [i, arrow] of this.arrows.entries()) {
      arrow.addEventListener("click", () => {
        this.chooseSlice(this.neighbourOf(this.donut?.chosen ?? 0, i === 0 ? 1 : -1));
        // The label of the arrow has changed, so it must be read again.
        if (arrow === document.activeElement) putFocus(arrow, { preventScroll: true });
      });
    }
  }

  private neighbourOf(slice: number, step: number) {
    return (slice + step + this.slices.length) % this.slices.length;
  }

  private chooseSlice(position: number) {
    const slice = this.slices[position];
    if (!slice) return;
    this.donut?.choose(position);
    this.showSlice(position);
    this.handleClick(slice);
  }

  /** Called with each slice that the customer chooses. */
  handleClick(slice: SliceLayout) {
    const category = slice.category ?? slice.categoryId;
    this.choose(category, category);
  }

  /** Updates the texts beside the ring, and the labels of the arrows. */
  private showSlice(position: number) {
    const { slices, version, options } = this;
    const slice = slices[position];
    const info = this.find(".pstory-pie-info")[0];
    if (!slice || !info) return;
    this.updatePieInfoValues(slice);
    const [amount] = info.getElementsByClassName("pstory-pie-amount") as HTMLCollectionOf<HTMLElement>;
    const colors = version.hasInflowAmount ? colorsOf("in", options) : this.colors;
    if (amount) amount.style.color = colors[position % colors.length] ?? "";
    if (version.icon) this.showIcon(slice);
    const chosen = describeSlice(slice);
    for (const [i, arrow] of this.arrows.entries()) {
      const isNext = i === 0;
      const neighbour = slices[this.neighbourOf(position, isNext ? 1 : -1)];
      arrow.classList.toggle("quorv-hide", slices.length < 2);
      if (neighbour) arrow.ariaLabel = describeArrow(isNext, chosen, describeSlice(neighbour));
    }
  }

  /** Writes the texts of a slice. Versions of hosts write their own. */
  updatePieInfoValues(slice: SliceLayout) {
    const { version, options } = this;
    const [info] = this.find(".pstory-pie-info");
    const parts = options.isCategoryOnBottom ? [...version.info].reverse() : version.info;
    if (info) fill(info, sliceInfo(slice, parts, this.total));
  }

  /** The icon of a slice has a column of its own; if it can't be loaded, the default icon is shown. */
  private showIcon(slice: SliceLayout) {
    const { icon: column, baseUrl } = this.layoutInstructions;
    const { iconAssetsFolder, iconExtension, defaultIcon } = this.options;
    const isCentred = this.isEmpty || this.version.icon === "centre";
    const container = this.find(isCentred ? ".pstory-pie-chart" : ".pstory-pie-info-container")[0];
    const name = column === "category" ? slice.categoryId : slice[column ?? ""];
    if (!container || !(this.isEmpty || column)) return;
    const addressOf = (icon: unknown) =>
      pictureAddress(
        { baseUrl, assetDirectory: iconAssetsFolder, assetExtension: iconExtension },
        String(icon || defaultIcon),
      );
    this.find(".quorv-pie-icon")[0]?.remove();
    const source = addressOf(this.isEmpty ? "no_transactions" : name);
    const icon = prepend(
      container,
      html`<img class="quorv-pie-icon quorv-asset-loading" src="${source}" alt="">`,
    );
    if (icon) watchPictures(icon, () => [addressOf(defaultIcon)]);
  }

  protected override get skinType() {
    return "pie-chart";
  }

  /** Fades in the ring, then its texts. */
  protected override startAnimation() {
    if (this.donut) showDrawing(this.donut.svg, this.options, this.options.doAnimations);
  }

  protected override get arrowStops() {
    const [next, previous] = this.arrows;
    const stops = [this.find(".pstory-pie-info")[0], previous, next].flatMap((stop) => stop ?? []);
    return stops.filter(({ classList }) => !classList.contains("quorv-hide"));
  }
}
