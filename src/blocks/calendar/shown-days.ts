/*
 * Turns the days of a month into cells with the classes and attributes that the calendar's
 * templates write out. `showDays` goes through the days once and asks the function it is given for
 * the colour class of each day with transactions. `CalendarBlock` passes its own method there,
 * which leads back to `flowClass` unless a subclass overrides it.
 */
import { monthName, ordinalDay, settings, twoDigits } from "#core";
import type { CalendarDay, CalendarTransaction } from "#processing";
import type { ShownDay } from "./templates";
import type { CalendarConfig, CalendarVersion } from "./versions";

/** A day in the form that hosts read from its cell: "May 1st 2026". */
export const formatDay = (date: Date) =>
  `${monthName(date.getMonth() + 1, "en")} ${ordinalDay(date.getDate())} ${date.getFullYear()}`;

/** The class that says whether money came in or went out on a day. */
export function flowClass(transactions: readonly CalendarTransaction[], flows: CalendarVersion["flows"]) {
  // A missing type counts as a type of its own, so "In" together with null makes two.
  const types = new Set(transactions.map(({ type }) => type ?? "unknown"));
  // "In" wins when both are present. A day with neither gets no class.
  const flow = types.has("In") ? "in" : types.has("Out") && "out";
  if (!flow) return "";
  // With "in or out", a day with both types is "quorv-type-in". Otherwise it is "quorv-type-both",
  // and "Out" with an unknown type is "quorv-type-semi-out".
  if (flows === "in or out" || types.size === 1) return `quorv-type-${flow}`;
  return types.has("In") && types.has("Out") ? "quorv-type-both" : `quorv-type-semi-${flow}`;
}

/** The cells of a month, with the classes and attributes that styles and hosts use. */
export function showDays(
  days: CalendarDay[],
  config: CalendarConfig,
  flowOf: (transactions: readonly CalendarTransaction[]) => string,
): ShownDay[] {
  // The version's config is only the fallback for the setting of the same name.
  const showsFlows = settings.readOr(
    "setCalendarTransactionType",
    Boolean(config.setCalendarTransactionType),
  );
  const isRounded = settings.readOr("setCalendarRoundedEdges", Boolean(config.setCalendarRoundedEdges));

  return days.map(
    ({ date, isBlank, isFirst, isLast, isDefault, isInRange, transactions, rangePositions }) => {
      // The first transaction stands for the day: its id is the one written to the cell.
      const [transaction] = transactions;
      const classes = [transaction ? "quorv-bold quorv-action" : "quorv-disabled"];
      if (showsFlows && transaction) classes.push(flowOf(transactions));
      if (isDefault) classes.push("quorv-default");
      if (!isBlank) classes.push("quorv-available");
      if (isInRange) classes.push("quorv-range");
      for (const position of rangePositions) classes.push(`${position}-quorv-calendar-range`);
      if (isRounded && rangePositions.includes("first")) classes.push("quorv-rounded-edges remove-before");

      // Blank cells get no date text.
      const attributes = isBlank ? [] : [{ attrName: "data-date-text", attrVal: formatDay(date) }];
      if (transaction) attributes.push({ attrName: "data-trans-id", attrVal: String(transaction.id) });
      return {
        time: date.getTime(),
        isEmptyDay: isBlank,
        isFirstDay: isFirst,
        isLastDay: isLast,
        dayItem: twoDigits(date.getDate()),
        class: classes,
        attributes,
      };
    },
  );
}
