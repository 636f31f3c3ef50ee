import { BarBlockProcessor } from "./bar-chart";
import { BlockProcessor } from "./block-processor";
import { ButtonsProcessorBlock } from "./buttons";
import { CalendarBlock } from "./calendar";
import { HBoxBlock, LayoutBlock } from "./containers";
import {
  AccountSelectorProcessorBlock,
  EntityListProcessorBlock,
  EntitySelectorProcessorBlock,
} from "./entities";
import { LineBlockProcessor } from "./line-chart";
import { OptionsProcessorBlock } from "./options";
import { PieBlockProcessor } from "./pie-chart";
import { TabsProcessorBlock } from "./tabs";
import { CounterProcessorBlock, DateBoxBlockProcessor, ImageBlock, TextBlockProcessor } from "./text-blocks";
import { TableBlockProcessor } from "./transaction-list";
import { TriviaProcessorBlock } from "./trivia";
import { CompareProcessorBlock, TextBoxesProcessorBlock } from "./value-blocks";

type ProcessorClass = new (...args: ConstructorParameters<typeof BlockProcessor>) => BlockProcessor;

/** Which processor serves which type of block. */
export const processorFactory: ReadonlyMap<string, ProcessorClass> = new Map<string, ProcessorClass>([
  ["txt", TextBlockProcessor],
  ["text", TextBlockProcessor],
  ["image", ImageBlock],
  ["date-box", DateBoxBlockProcessor],
  ["counter", CounterProcessorBlock],
  ["buttons", ButtonsProcessorBlock],
  ["radio-button", ButtonsProcessorBlock],
  ["tabs", TabsProcessorBlock],
  ["trivia", TriviaProcessorBlock],
  ["account-selector", AccountSelectorProcessorBlock],
  ["entity-selector", EntitySelectorProcessorBlock],
  ["entity-list", EntityListProcessorBlock],
  ["textboxes", TextBoxesProcessorBlock],
  ["compare-block", CompareProcessorBlock],
  ["h-box", HBoxBlock],
  ["layout", LayoutBlock],
  ["table", TableBlockProcessor],
  ["tranList", TableBlockProcessor],
  ["calendar", CalendarBlock],
  ["bar-chart", BarBlockProcessor],
  ["new-bar-chart", BarBlockProcessor],
  ["pin-graph", BarBlockProcessor],
  ["pin-chart", BarBlockProcessor],
  ["new-pin-chart", BarBlockProcessor],
  ["line-chart", LineBlockProcessor],
  ["pie-chart", PieBlockProcessor],
  ["arc-chart", PieBlockProcessor],
]);

/** The classes under the names that hosts know. */
export const processorClasses = {
  BlockProcessor,
  TextBlockProcessor,
  ImageBlock,
  DateBoxBlockProcessor,
  CounterProcessorBlock,
  OptionsProcessorBlock,
  ButtonsProcessorBlock,
  TabsProcessorBlock,
  TriviaProcessorBlock,
  AccountSelectorProcessorBlock,
  EntitySelectorProcessorBlock,
  EntityListProcessorBlock,
  TextBoxesProcessorBlock,
  CompareProcessorBlock,
  HBoxBlock,
  LayoutBlock,
  TableBlockProcessor,
  CalendarBlock,
  BarBlockProcessor,
  PinBlockProcessor: BarBlockProcessor,
  LineBlockProcessor,
  PieBlockProcessor,
};
