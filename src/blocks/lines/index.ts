import type { BlockClass, BlockFamily } from "#story";
import { LineBlock } from "./line-block";
import { lineTemplates } from "./templates";
import { type LineVersion, lineVersions } from "./versions";

const drawnAs = (version: LineVersion): BlockClass =>
  class extends LineBlock {
    protected override get version() {
      return version;
    }
  };

export const linesFamily: BlockFamily = {
  classes: Object.fromEntries(
    Object.entries(lineVersions).map(([name, version]) => [name, drawnAs(version)]),
  ),
  templates: lineTemplates,
};
