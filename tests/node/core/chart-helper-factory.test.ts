/*
 * Registers several helpers under one type and checks which one a block's configuration selects,
 * including a type that has none.
 */
import { expect, test } from "vitest";
import { ChartHelperFactory } from "#core";

test("a block gets the latest helper of a type, and the one for its width if there is one", () => {
  const factory = new ChartHelperFactory();
  // An anonymous class takes its name from the computed key, and constructor.name reads that name
  // below.
  const [Old, New, Wide, Styled] = ["Old", "New", "Wide", "Styled"].map(
    (name) => ({ [name]: class {} })[name] as new () => object,
  );
  // The entry without a class must not displace New, and Styled must not replace Wide for a block
  // that names no class.
  for (const registration of [
    { helperClass: Old },
    { helperClass: New },
    { helperClass: undefined },
    { helperClass: Wide, widthMode: "wide" },
    { helperClass: Styled, class: "quorv-styled", widthMode: "wide" },
  ]) {
    factory.registerChartHelper("verticalHelper", registration);
  }
  const nameOf = (config: object) => factory.generateHelperClazz("verticalHelper", config)?.constructor.name;
  const configs = [{}, { widthMode: "" }, { widthMode: "small" }, { widthMode: "wide" }];
  expect(configs.map(nameOf)).toEqual(["New", "New", "New", "Wide"]);
  expect(factory.generateHelperClazz("pieHelper", {})).toBeUndefined();
});
