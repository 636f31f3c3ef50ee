import type { BlockFamily } from "#story";
import "./text.css";
import { TextBlock } from "./text-block";
import { textTemplates } from "./text-templates";

export const textFamily: BlockFamily = { classes: { TextBlock }, templates: textTemplates };
