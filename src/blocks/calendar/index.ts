import { type BlockFamily, versionClasses } from "#story";
import { CalendarBlock } from "./calendar";
import { calendarTemplates } from "./templates";
import { calendarVersions } from "./versions";

export const calendarFamily: BlockFamily = {
  classes: versionClasses(CalendarBlock, calendarVersions),
  templates: calendarTemplates,
};
