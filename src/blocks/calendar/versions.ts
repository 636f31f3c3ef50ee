import type { VersionRow } from "#story";

/** The settings of a version, under the names that hosts know. */
export interface CalendarConfig {
  /** The transactions of a day colour it. */
  setCalendarTransactionType?: boolean;
  /** Marked ranges begin with a round edge. */
  setCalendarRoundedEdges?: boolean;
}

export interface CalendarVersion extends VersionRow {
  /** The frame has a class of this name. */
  template: string;
  /** The frame also has the class of the block's definition. */
  keepsClass?: true;
  /** Which transactions colour their day: money in or out; with "all kinds" also days with both, and other ones. */
  flows?: "in or out" | "all kinds";
  /** Days with transactions have no dot. */
  hasNoDots?: true;
}

const earliest: CalendarVersion = { template: "calendar", keepsClass: true };

/** By the names of the catalog. */
export const calendarVersions: Record<string, CalendarVersion> = {
  CalendarBlock: earliest,
  CalendarBlockCL1: { ...earliest, code: "CL-1" },
  CalendarBlockCL2: { code: "CL-2", template: "calendar-cl2" },
  CalendarBlockCL3: { code: "CL-3", template: "calendar-cl3", flows: "all kinds" },
  CalendarBlockCL4: { code: "CL-4", template: "calendar-cl4", flows: "in or out", hasNoDots: true },
};
