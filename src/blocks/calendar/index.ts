import { type BlockFamily, versionClasses } from "#story";
import { CalendarBlock } from "./calendar";
import { CalendarProcessor } from "./processor";
import { calendarTemplates } from "./templates";
import { calendarVersions } from "./versions";

export const family: BlockFamily = {
  types: {
    calendar: {
      processor: CalendarProcessor,
      drawnBy: "CL-2",
      versions: {
        "CL-1": "CalendarBlockCL1",
        "CL-2": "CalendarBlockCL2",
        "CL-3": "CalendarBlockCL3",
        "CL-4": "CalendarBlockCL4",
      },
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
    getDayTemplate: () => "calendarDayCL1",
  },
};
