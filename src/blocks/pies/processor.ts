import { type PlainMap, readOwn } from "#core";
import {
  asSvgText,
  type BlockLayout,
  ChartProcessor,
  looselyEqual,
  readName,
  readText,
  toFixed,
  toNumber,
} from "#processing";

/** One slice: the row of the story's table without the columns that these fields replace. */
export interface SliceLayout {
  /** Counts from 1. */
  index: number;
  value: number;
  highlight: boolean;
  label?: string;
  category?: unknown;
  categoryId?: unknown;
  [column: string]: unknown;
}

/** "pie-chart" and "arc-chart" */
export interface PieChartLayout extends BlockLayout {
  /** Missing if the story has no data for the chart. */
  slices?: SliceLayout[];
  /** Markup in which every `span` is written as `tspan`. */
  centerText?: string;
  mode?: unknown;
}

/** Keys of a definition that only the processing reads. */
const readKeys = "src sliceName sliceValue label varSource default selected seriesNames".split(" ");

const fixedMode = /^(in|out|basic)$/i;

/** The slices as rings show them: the largest comes first, whether money came in or went out. */
export const sortSlices = (slices: readonly SliceLayout[]) =>
  [...slices].sort((one, other) => Math.abs(other.value) - Math.abs(one.value));

/** Pies and arcs: a slice for each row of the story's table. */
export class PieProcessor extends ChartProcessor {
  override processData(): PieChartLayout {
    const { src, centerText, mode } = this.config;
    const layout: PieChartLayout = this.startLayout(...readKeys);
    const text = centerText ? this.processText(centerText) : "";
    if (text) layout.centerText = asSvgText(text);
    const table = this.fetchTable(src);
    if (!table) return layout;

    layout.slices = table.getObjArray().map((row, position) => this.makeSlice(row, position + 1));
    this.chooseShown(layout.slices);
    if (mode && !fixedMode.test(String(mode))) layout.mode = this.fetchMode();
    return layout;
  }

  private makeSlice(row: PlainMap, index: number): SliceLayout {
    const sliceName = String(this.config.sliceName);
    const sliceValue = String(this.config.sliceValue);
    const { category: categoryId, amount, [sliceName]: name, [sliceValue]: value, ...columns } = row;
    const label = this.makeLabel(this.config.label, row);
    return {
      ...columns,
      ...(label && { label }),
      index,
      value: toFixed(toNumber(value || amount) || 0, 2),
      highlight: this.isSelected(row),
      categoryId,
      category: sliceName === "category" ? undefined : readText(name),
    };
  }

  /** If the default is none of the slices, rings show the largest as chosen. The story continues with it too. */
  private chooseShown(slices: readonly SliceLayout[]) {
    if (!this.config.default || slices.some(({ highlight }) => highlight)) return;
    const [largest] = sortSlices(slices);
    const name = this.config.sliceName === "category" ? largest?.categoryId : largest?.category;
    if (largest?.value && name) this.setDefaultSelectedValue(name);
  }

  private isSelected(row: PlainMap) {
    const { selected, varSource } = this.config;
    const column = String(varSource);
    const value = readName(row, column);
    return value != null && looselyEqual(value, readText(readOwn(selected, column) ?? selected));
  }
}
