import { logger } from "../log";
import type { PlainMap } from "../tools/own-entries";

/** A helper draws the chart of a block, or keeps the block in view. */
export type HelperClass = new (config: never) => object;

export interface HelperRegistration {
  /** Absent where a skin names a class that the library does not have. */
  helperClass?: HelperClass;
  /** Registers the helper for a CSS class. The library creates no such helpers. */
  class?: string;
  /** Use the class only for configurations with this width mode. */
  widthMode?: string;
}

interface HelperEntry {
  type: string;
  class: Record<string, HelperClass | undefined>;
  widthModes: Record<string, HelperClass | undefined>;
  helperClass?: HelperClass;
}

/**
 * Makes the helpers of blocks by type, so that a skin can change how charts are drawn without touching the blocks.
 * Stories and cards have one factory each.
 */
export class ChartHelperFactory {
  readonly chartHelperFactoryMap = new Map<string, HelperEntry>();

  registerChartHelper(type: string, registration: HelperRegistration) {
    const { helperClass, class: cssClass, widthMode } = registration;
    if (!helperClass) return;
    const entry = this.chartHelperFactoryMap.get(type) ?? { type, class: {}, widthModes: {} };
    this.chartHelperFactoryMap.set(type, entry);
    if (cssClass) entry.class[cssClass] = helperClass;
    else if (widthMode) entry.widthModes[widthMode] = helperClass;
    else entry.helperClass = helperClass;
  }

  /** Creates a helper, or returns nothing if the type has none. The caller must know the class of the helper. */
  generateHelperClazz<Helper extends object>(type: string, config: object): Helper | undefined {
    const entry = this.chartHelperFactoryMap.get(type);
    const { widthMode } = config as PlainMap;
    const Class = entry?.widthModes[String(widthMode)] ?? entry?.helperClass;
    if (Class) return new Class(config as never) as Helper;
    logger.debug(`The helper${type}is not valid`);
    return undefined;
  }
}

export const chartHelperFactory = new ChartHelperFactory();
