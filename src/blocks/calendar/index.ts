import type { BlockClass, BlockFamily, MarkupOptions } from "#story";
import { CalendarBlock } from "./calendar";
import { calendarTemplates } from "./templates";
import { type CalendarVersion, calendarVersions } from "./versions";

const drawnAs = (version: CalendarVersion): BlockClass =>
  class extends CalendarBlock {
    protected override get version() {
      return version;
    }
  };

const classes = Object.entries<CalendarVersion>(calendarVersions).map(([name, version]) => [
  name,
  drawnAs(version),
]);

export const calendarFamily = (markup: MarkupOptions): BlockFamily => ({
  classes: Object.fromEntries(classes),
  templates: calendarTemplates(markup),
});
