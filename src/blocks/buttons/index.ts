import type { BlockFamily, MarkupOptions } from "#story";
import { selectOne } from "./select-one";
import { buttonTemplates } from "./templates";
import { buttonClasses } from "./versions";

export { ButtonsBlock } from "./buttons-block";
export type { ShownButton } from "./templates";

export const buttonsFamily = (markup: MarkupOptions): BlockFamily => ({
  classes: buttonClasses,
  templates: { ...buttonTemplates(markup), "pstory-block-selectOne": selectOne },
});
