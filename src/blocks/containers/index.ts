import type { BlockFamily } from "#story";
import { HBoxBlock } from "./columns-block";
import { containerTemplates } from "./container-templates";
import "./containers.css";
import { LayoutBlock } from "./layout-block";

export const containerFamily: BlockFamily = {
  classes: { HBoxBlock, LayoutBlock },
  templates: containerTemplates,
};
