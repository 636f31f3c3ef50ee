import { expect, test } from "vitest";
import { blockFactory, defaultBlocks } from "#story";
import { openStory } from "../open-story";

const types = Object.entries(defaultBlocks).flatMap(([type, drawnBy]) =>
  typeof drawnBy === "object" ? Object.keys(drawnBy).map((subType) => [type, subType]) : [[type, ""]],
);

test.each(types)("the type %s %s has a class, which finds its markup", (type = "", subType) => {
  const { story } = openStory([{ id: "d", blocks: [] }]);
  const layout = { type, subType, options: [], series: [], seriesLabels: [] };
  expect(blockFactory.createBlock(story.blockSessionManager, layout, story)).toHaveProperty("template");
});
