/*
 * Joins the calendar's processor, block class, versions and templates into one family; the
 * processor's name under `types` must be a key of `processors`.
 */
import { type BlockFamily, codesOf, versionClasses } from "#story";
import { CalendarBlock } from "./calendar";
import { CalendarProcessor } from "./processor";
import { calendarTemplates } from "./templates";
import { calendarVersions } from "./versions";

export const family: BlockFamily = {
  types: {
    calendar: {
      processor: "CalendarBlock",
      drawnBy: "CL-2",
      versions: codesOf(calendarVersions),
    },
  },
  classes: versionClasses(CalendarBlock, calendarVersions),
  processors: { CalendarBlock: CalendarProcessor },
  templates: calendarTemplates,
  emptyContext: {
    weekDays: [],
    allDays: [],
    numOfWeeks: 0,
    accessibilityTexts: {},
    // `weeks` calls this even when there are no weeks to draw.
    getDayTemplate: () => "calendarDayCL1",
  },
};
