import type { TemplateIn, VersionRow } from "#story";
import type { textBoxTemplates } from "./text-box-templates";

interface TextBoxesVersion extends VersionRow {
  template: TemplateIn<typeof textBoxTemplates>;
}

/** The versions differ only in their markup. */
export const textBoxVersions = {
  TextBoxes: { code: "BX-3", template: "textboxes" },
  TextBoxesBX1: { code: "BX-1", template: "textboxes-bx1" },
  TextBoxesBX2: { code: "BX-2", template: "textboxes-bx2" },
} satisfies Record<string, TextBoxesVersion>;
