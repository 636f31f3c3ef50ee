import { hasOwn, logger, monthNames, readOwn, weekDays } from "#core";
import type { DataSource } from "../contracts";
import * as amounts from "./amounts";
import * as dateFormat from "./date-format";
import * as dates from "./dates";
import { join, tableJoinTypes } from "./join";
import * as texts from "./texts";

/** A function of the expression language: its name, the function, and another name that older stories use. */
// biome-ignore lint/suspicious/noExplicitAny: each function reads its own arguments, which come from story texts
type FunctionRow = [name: string, run: (...args: any[]) => unknown, alias?: string];

interface Family {
  functions: FunctionRow[];
  fields?: Record<string, unknown>;
}

const families: Record<string, Family> = {
  utils: {
    functions: [
      ["formatAmount", amounts.formatAmount, "formatamount"],
      ["formatAmountInteger", amounts.formatAmountInteger],
      ["formatPercent", amounts.formatPercent, "formatpercent"],
      ["numberWithCommas", amounts.numberWithCommas],
      ["toFixed", amounts.toFixed],
      ["abs", amounts.abs],
      ["round", amounts.round],
      ["formatDate", dateFormat.formatDate, "formatdate"],
      ["dateFormatToDate", dateFormat.dateFormatToDate],
      ["createAccessibleDateText", dateFormat.createAccessibleDateText],
      ["monthName", dates.nameMonth, "monthname"],
      ["dayName", dates.dayName, "dayname"],
      ["limitString", texts.limitString, "limitstring"],
      ["highlightText", texts.highlightText, "highlighttext"],
      ["join", join],
    ],
    fields: { monthNames, weekDays, tableJoinTypes, defaultCurrency: "" },
  },
  dateUtils: {
    functions: [
      ["getDay", dates.getDay, "getday"],
      ["getMonth", dates.getMonth, "getmonth"],
      ["getDateMonth", dates.getDateMonth, "getdatemonth"],
      ["offsetDate", dates.offsetDate],
      ["getMonthName", dates.getMonthName],
      ["getMonthNumber", dates.getMonthNumber],
    ],
    fields: { monthNames, monthNumbers: Array.from({ length: 12 }, (_, index) => index + 1) },
  },
  amountUtils: { functions: [] },
};

/** Logs each call, if the log level shows it. */
function logged(name: string, run: FunctionRow[1]): FunctionRow[1] {
  return (...args) => {
    if (!logger.prints("VERBOSE")) return run(...args);
    logger.verbose(`Calling ${name}(${args.join(",")})`);
    const result = run(...args);
    logger.verbose(`Result: ${result}`);
    return result;
  };
}

/** The functions that expressions call under one name: `utils`, `dateUtils` or `amountUtils`. */
class ExpressionObject implements DataSource {
  context: unknown;
  parentContext: unknown;
  [name: string]: unknown;

  constructor(family: string, context?: unknown, parentContext?: unknown) {
    const { functions = [], fields } = families[family] ?? {};
    Object.assign(this, fields);
    for (const [name, run, alias = name] of functions) {
      this[name] = logged(`${family}.${name}`, run);
      this[alias] = this[name];
    }
    this.setContext(context, parentContext);
  }

  get(name: string) {
    return readOwn(this, name);
  }

  setContext(context?: unknown, parentContext?: unknown) {
    this.context = context || this.context;
    this.parentContext = parentContext || this.parentContext;
  }
}

const instances = new Map<string, ExpressionObject>();

/** Is this the name of a function library? */
export const isFunctionFamily = (name: string) => hasOwn(families, name);

/** The only object of a library on the page. It keeps the context of its first use. */
export function getUtilsInstance(name: string, context?: unknown, parentContext?: unknown) {
  if (!isFunctionFamily(name)) return undefined;
  let instance = instances.get(name);
  if (!instance) {
    instance = new ExpressionObject(name, context, parentContext);
    instances.set(name, instance);
  } else if (instance.context == null) {
    instance.setContext(context, parentContext);
  }
  return instance;
}
