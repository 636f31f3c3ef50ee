/*
 * Maps the type of a block, as a story writes it, to the class that processes it. The map holds
 * classes and not instances, so whoever looks one up constructs it. Several types may share a
 * class, as the bar and pin charts do, while "map" is served by the base class itself. Keys must
 * match exactly, including case, and a type without an entry gives undefined.
 */
import { AccountsProcessor } from "./accounts";
import { BlockProcessor } from "./block-processor";
import { CompareProcessor, TextBoxesProcessor } from "./boxes";
import { ButtonsProcessor } from "./buttons";
import { CalendarProcessor } from "./calendar";
import { ColumnChartProcessor } from "./columns";
import { ArrangementProcessor, ColumnBoxProcessor } from "./containers";
import { EntityListProcessor, EntitySelectorProcessor } from "./entities";
import { ImageProcessor } from "./images";
import { LineProcessor } from "./lines";
import { PieProcessor } from "./pies";
import { CounterProcessor, QuestionProcessor } from "./quiz";
import { TableProcessor } from "./tables";
import { TabsProcessor } from "./tabs";
import { DateBoxProcessor, TextProcessor } from "./text";

/**
 * Ties the entries to the constructor arguments of BlockProcessor, so a caller can construct them
 * all alike. An abstract class, or one that requires further arguments, does not compile as an
 * entry.
 */
type ProcessorClass = new (...args: ConstructorParameters<typeof BlockProcessor>) => BlockProcessor;

/** Which processor serves which type of block. */
export const processorFactory: ReadonlyMap<string, ProcessorClass> = new Map<string, ProcessorClass>([
  ["txt", TextProcessor],
  ["text", TextProcessor],
  ["image", ImageProcessor],
  ["date-box", DateBoxProcessor],
  ["counter", CounterProcessor],
  ["buttons", ButtonsProcessor],
  ["radio-button", ButtonsProcessor],
  ["tabs", TabsProcessor],
  ["trivia", QuestionProcessor],
  ["account-selector", AccountsProcessor],
  ["entity-selector", EntitySelectorProcessor],
  ["entity-list", EntityListProcessor],
  ["textboxes", TextBoxesProcessor],
  ["compare-block", CompareProcessor],
  ["h-box", ColumnBoxProcessor],
  ["layout", ArrangementProcessor],
  ["table", TableProcessor],
  ["tranList", TableProcessor],
  ["calendar", CalendarProcessor],
  ["bar-chart", ColumnChartProcessor],
  ["new-bar-chart", ColumnChartProcessor],
  ["pin-graph", ColumnChartProcessor],
  ["pin-chart", ColumnChartProcessor],
  ["new-pin-chart", ColumnChartProcessor],
  ["line-chart", LineProcessor],
  ["pie-chart", PieProcessor],
  ["arc-chart", PieProcessor],
  ["map", BlockProcessor],
]);
