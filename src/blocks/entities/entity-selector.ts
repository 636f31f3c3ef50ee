import { displayedText, markupTemplate, spokenShare, storySettings, texts } from "#core";
import { Block, type PreparedLayout } from "#story";
import { type CarouselConfig, ListCarousel } from "../carousel";
import { findFolder, type ShownPictures, substituteOf } from "../images/picture-settings";
import type { EntitySelectorLayout } from "./processor";
import { defaultConfig, type EntityConfig, type EntityVersion, readConfig } from "./versions";

export interface ShownEntities extends EntitySelectorLayout, PreparedLayout, ShownPictures {
  catalogClass?: string;
}

/** Entities such as categories or shops to look through. The one in view is the customer's choice. */
export class EntitySelector extends Block<ShownEntities, EntityVersion> {
  protected config!: EntityConfig;
  private carousel?: ListCarousel;
  protected override readonly pinning = { setting: "entitySelectorCollapse" } as const;

  private get subType() {
    return this.layoutInstructions.subType || "icons";
  }

  override getHtmlTemplateId(_class: string, _type: string, subType: string) {
    return `entity-selector-${subType || "icons"}`;
  }

  // Versions of hosts return their own settings, or only some of them. The last ones are for the row.

  getEntityListDefaultConfig(): object {
    return defaultConfig(this.subType);
  }

  getEntityListCatalogConfig(): object {
    return { catalogNumber: this.version.catalogNumber };
  }

  getCarouselConfigs(): CarouselConfig {
    return this.config.carouselOptions;
  }

  protected override completeLayout(layout: ShownEntities) {
    const catalogConfig = { catalogNumber: this.version.catalogNumber };
    const layers = [this.getEntityListDefaultConfig(), catalogConfig, this.getEntityListCatalogConfig()];
    this.config = readConfig(this.subType, ...layers);
    return {
      ...findFolder(layout, this.config),
      catalogClass: `quorv-ES${this.config.catalogNumber}-${this.subType}-block`,
    };
  }

  override render(el: HTMLElement) {
    super.render(el);
    const wrapper = this.frameEl?.querySelector<HTMLElement>(".quorv-carousel-inner-wrapper");
    if (!wrapper) return;
    const { layoutInstructions, config } = this;
    const { options } = layoutInstructions;
    const drawItems = markupTemplate(
      `pstory-block-entity-selector-${this.subType}-es${config.catalogNumber}`,
    );
    this.carousel = new ListCarousel(wrapper, {
      count: options.length,
      items: drawItems(layoutInstructions),
      isRtl: storySettings.isRtl(),
      config: {
        defaultItem: options.findIndex(({ selected }) => selected) + 1,
        ...config.carouselOptions,
        ...this.getCarouselConfigs(),
      },
      labels: {
        description: texts.getText("accessibilityEntitySelector"),
        previous: texts.getText("accessibilityESPreviousButton"),
        next: texts.getText("accessibilityESNextButton"),
        items: options.map((_entity, i) => this.describeEntity(i)),
      },
      signal: this.signal,
      onMoved: (index) => this.onEntityMovement(index),
    });
  }

  private describeEntity(index: number) {
    const position = spokenShare(index + 1, this.layoutInstructions.options.length);
    return `${displayedText(this.getAccessibilityEntityText(index))}, ${position}, ${texts.getText("accessibilitySelected")}.`;
  }

  /** The texts of an entity for screen readers. A missing text is empty. */
  getAccessibilityEntityText(index: number) {
    const { text = "", text2 = "", text3 = "", text4 = "" } = this.layoutInstructions.options[index] ?? {};
    return `${text} ${text3} ${text2}, ${text4}`;
  }

  /** Shows what belongs to the entity in view. */
  protected showEntity(_index: number) {
    this.setThemeClasses();
  }

  protected setThemeClasses() {
    for (const color of this.version.colors) this.addThemeClass(...color);
  }

  /** Called with the position of the entity that the customer moved into view. */
  onEntityMovement(index: number) {
    this.showEntity(index);
    this.parent.notifyEvent(this, "setSelectedValue", this.layoutInstructions.options[index]);
  }

  override afterRender(el: HTMLElement) {
    super.afterRender(el);
    if (this.carousel) this.showEntity(this.carousel.index);
    const { options } = this.layoutInstructions;
    // The story continues with the entity in view, also if the customer has not chosen it.
    if (options[0] && !options.some(({ selected }) => selected)) {
      this.parent.notifyEvent(this, "setSelectedValue", options[0]);
    }
    this.watchPictures(() => substituteOf(this.config));
  }

  protected override get arrowStops() {
    return this.carousel?.stops ?? [];
  }

  /** In the first dialog a pinned selector would cover most of a phone's screen. */
  protected override getSupportBlockCollapse() {
    const dialog = this.el?.closest(".pstory-dialog-frame");
    const first = dialog?.parentElement?.querySelector(".pstory-dialog-frame");
    const { supportCollapse } = this.config.configOptions;
    return supportCollapse && dialog !== first && super.getSupportBlockCollapse();
  }
}
