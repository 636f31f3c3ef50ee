import type { BlockFamily } from "#story";
import "./buttons.css";
import { selectOne } from "./select-one";
import { buttonTemplates } from "./templates";
import { buttonClasses } from "./versions";

export { ButtonsBlock } from "./buttons-block";
export * from "./templates";

export const buttonsFamily: BlockFamily = {
  classes: buttonClasses,
  templates: { ...buttonTemplates({ linkAddress: "#!" }), "pstory-block-selectOne": selectOne },
};
