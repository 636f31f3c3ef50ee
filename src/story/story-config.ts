import {
  isPlainMap,
  logger,
  type PlainMap,
  type ReportEventParams,
  type StartConfig,
  type WidgetHost,
} from "#core";
import type { StoryDefinition, StoryTexts } from "#processing";
import type { StorySkin } from "./contracts";

/** The options of a story. */
export interface StoryConfig {
  /** The widget that opened the story. */
  parent?: { config?: StartConfig; parentCtrl?: WidgetHost };
  flowDef?: StoryDefinition;
  storyDefinition?: StoryDefinition;
  texts?: StoryTexts;
  storyText?: StoryTexts;
  data?: PlainMap;
  insightFacts?: PlainMap;
  params?: PlainMap;
  expressions?: Record<string, string>;
  insight?: { id?: string };
  /** The ids for the reports of its blocks. */
  reportIds?: ReportEventParams;
  /** Choices that were made before the story was opened. */
  presets?: unknown;
  lang?: string;
  defaultLang?: string;
  /** The skin of the widget that opened the story. Without it, the story creates one. */
  uxCtrl?: StorySkin;
  showTitle?: unknown;
  iconType?: string;
  cssClass?: string;
  /** Show one dialog at a time, with buttons for the next and the previous one. */
  isSingleDialogMode?: boolean;
  /** Called by the button that closes the story. */
  closeHandler?: () => void;
  /** Called with the element to which the rating is added. A quiz starts its rating itself. */
  onRatingReady?: (container: HTMLElement) => void;
  dlgClickHandler?: (content: HTMLElement) => void;
  resizeHandler?: (height: number, container: HTMLElement) => void;
  onStartHandleEvent?: (height: number, container: HTMLElement) => void;
  onEndHandleEvent?: (container: HTMLElement) => void;
}

/** The choices that an action passes to the story that it opens: a map, or its JSON text. */
export function readPresets(payload: unknown): PlainMap {
  if (typeof payload !== "string") return isPlainMap(payload) ? payload : {};
  try {
    return readPresets(JSON.parse(payload || "{}"));
  } catch {
    logger.debug("The choices that came with the story are not JSON");
    return {};
  }
}
