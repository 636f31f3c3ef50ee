/*
 * Checks that the map block leaves its canvas empty without a configured service, and otherwise
 * hands that service the canvas element and the options of the map.
 */
import { expect, test, vi } from "vitest";
import { settings } from "#core";
import { find } from "../read-page";
import { showBlocks } from "./show-blocks";

test("a host's service draws the map; without one the block is empty", () => {
  showBlocks([{ type: "map" }], {});
  expect(find("#map-canvas").childElementCount).toBe(0);

  const createMap = vi.fn();
  settings.setConfig({ mapService: { createMap }, mapCenter: { latitude: 32.08, longitude: 34.78 } });
  showBlocks([{ type: "map" }], {});
  // The settings outlive the test, so the service is removed before the assertions, where a
  // failure would leave it behind.
  settings.setConfig({ mapService: undefined, mapCenter: undefined });
  const [element, options] = createMap.mock.calls[0] ?? [];
  expect(element).toBe(find(".pstory-map-frame > #map-canvas"));
  expect(options).toMatchObject({ zoom: 15, draggable: false, center: { latitude: 32.08 } });
});
