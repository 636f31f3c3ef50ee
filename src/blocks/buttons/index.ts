import type { BlockFamily } from "#story";
import { selectOne } from "./select-one";
import { buttonTemplates } from "./templates";
import { buttonClasses } from "./versions";

export { ButtonsBlock } from "./buttons-block";
export type { ShownButton } from "./templates";

export const buttonsFamily: BlockFamily = {
  classes: buttonClasses,
  templates: { ...buttonTemplates, "pstory-block-selectOne": selectOne },
};
