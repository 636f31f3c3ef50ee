import type { BlockClass, BlockFamily } from "#story";
import { PieBlock } from "./pie-block";
import { ringTemplates } from "./templates";
import { type RingVersion, ringVersions } from "./versions";

const drawnAs = (version: RingVersion): BlockClass =>
  class extends PieBlock {
    protected override get version() {
      return version;
    }
  };

export const piesFamily: BlockFamily = {
  classes: Object.fromEntries(
    Object.entries(ringVersions).map(([name, version]) => [name, drawnAs(version)]),
  ),
  templates: ringTemplates,
};
