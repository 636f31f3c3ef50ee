import { append, html, settings } from "#core";
import { Block, type BlockFamily, blockFrame } from "#story";

/**
 * A service for street maps, which a host may give as the setting "mapService". Only its page knows which one it is, and
 * how that is loaded.
 */
export interface MapService {
  /** Draws a map into an element and returns the object that stands for it. */
  createMap(place: HTMLElement, options: typeof mapOptions & { center: typeof usualCenter }): unknown;
}

/** A picture more than a tool: it neither moves nor has controls. */
const mapOptions = {
  mapType: "road",
  zoom: 15,
  scrollWheel: false,
  navigationControl: false,
  mapTypeControl: false,
  scaleControl: false,
  draggable: false,
} as const;

/** What all maps show, unless the project says otherwise */
const usualCenter = { latitude: 40.7033, longitude: -74.017 };

/** A street map around one place. Without a service for maps its place stays calm. */
class MapBlock extends Block {
  map?: unknown;

  override getHtmlTemplateId() {
    return "map";
  }

  override render(el: HTMLElement) {
    super.render(el);
    const service = settings.getConfig("mapService") as MapService | undefined;
    const frame = this.frameEl?.querySelector(".pstory-map-frame");
    const canvas = frame && append(frame, html`<div id="map-canvas"></div>`);
    const center = settings.verifyConfig("mapCenter", usualCenter);
    if (canvas) this.map = service?.createMap(canvas, { ...mapOptions, center });
  }
}

export const mapFamily: BlockFamily = {
  classes: { MapBlock },
  templates: {
    "pstory-block-map": (layout) =>
      blockFrame(
        "map",
        String(layout.class ?? ""),
        html`<div class="pstory-block-content"><div class="pstory-map-frame"></div></div>`,
        "pstory-block-container",
      ),
  },
};
