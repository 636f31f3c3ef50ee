import { append, html, settings } from "#core";
import { BlockProcessor } from "#processing";
import { Block, type BlockFamily, contentFrame } from "#story";

/**
 * A service for street maps, which a host may give as the setting "mapService". Only the host's page knows which service
 * it is, and how it is loaded.
 */
export interface MapService {
  /** Draws a map into an element and returns the map object. */
  createMap(container: HTMLElement, options: typeof mapOptions & { center: typeof defaultCenter }): unknown;
}

/** The map can't be moved and has no controls. */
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
const defaultCenter = { latitude: 40.7033, longitude: -74.017 };

/** A street map around one address. Without a map service the block stays empty. */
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
    const center = settings.readOr("mapCenter", defaultCenter);
    if (canvas) this.map = service?.createMap(canvas, { ...mapOptions, center });
  }
}

export const family: BlockFamily = {
  types: { map: { processor: "BlockProcessor", drawnBy: "MapBlock" } },
  classes: { MapBlock },
  processors: { BlockProcessor },
  templates: {
    "pstory-block-map": (layout) =>
      contentFrame("map", String(layout.class ?? ""), html`<div class="pstory-map-frame"></div>`),
  },
};
