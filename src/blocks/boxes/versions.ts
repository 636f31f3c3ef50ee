import type { VersionRow } from "#story";

/** The versions differ only in their markup. */
export const textBoxVersions: Record<string, VersionRow> = {
  TextBoxes: { code: "BX-3", template: "textboxes" },
  TextBoxesBX1: { code: "BX-1", template: "textboxes-bx1" },
  TextBoxesBX2: { code: "BX-2", template: "textboxes-bx2" },
};
