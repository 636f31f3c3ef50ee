import type { BlockDefinition } from "#processing";
import type { StoryConfig } from "#story";
import { openStory } from "../open-story";

/** Shows one dialog with these blocks, and returns the element of its story. */
export const showBlocks = (
  blocks: BlockDefinition[],
  texts: Record<string, string>,
  config?: Partial<StoryConfig>,
) => openStory([{ id: "start", blocks }], texts, config).element;
