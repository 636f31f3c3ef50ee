import type { BlockFamily } from "#story";
import { CalendarBlock } from "./calendar";
import { calendarTemplates } from "./templates";
import { calendarVersions } from "./versions";

const classes = Object.entries(calendarVersions).map(([name, version]) => [
  name,
  class extends CalendarBlock {
    protected override get version() {
      return version;
    }
  },
]);

export const calendarFamily: BlockFamily = {
  classes: Object.fromEntries(classes),
  templates: calendarTemplates,
};
