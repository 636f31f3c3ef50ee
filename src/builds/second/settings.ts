import type { SettingsLayer } from "#core";

export const settings: SettingsLayer = {
  /** Calendars begin with Monday. */
  calendarSunFirst: false,
  /** The story is drawn anew when the customer has changed a transaction. */
  enableAutoRefresh: true,
  /** Hosts read it as a text. */
  minBudgetAmount: "1",
  budgetsKnowInsight: true,
  containerClass: "pstory-block-container",
  linkAddress: "",
  separateFigures: true,
  angularBaseUrl: "./quorvane-pkg-assets",
};
