import type { SettingsLayer } from "#core";

export const settings: SettingsLayer = {
  /** Calendars start with Monday. */
  calendarSunFirst: false,
  /** The story is redrawn when the customer has changed a transaction. */
  enableAutoRefresh: true,
  /** Hosts expect a text. */
  minBudgetAmount: "1",
  budgetsKnowInsight: true,
  budgetsSwapIds: true,
  containerClass: "pstory-block-container",
  linkAddress: "",
  separateFigures: true,
  angularBaseUrl: "./quorvane-pkg-assets",
};
