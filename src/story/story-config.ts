import { isPlainMap, logger, type PlainMap, type ReportEventParams, type StartConfig } from "#core";
import type { StoryDefinition, StoryTexts } from "#processing";
import type { StorySkin } from "./contracts";

/** What a story is started with. */
export interface StoryConfig {
  /** The widget that opened the story. */
  parent?: { config?: StartConfig };
  flowDef?: StoryDefinition;
  storyDefinition?: StoryDefinition;
  texts?: StoryTexts;
  storyText?: StoryTexts;
  data?: PlainMap;
  insightFacts?: PlainMap;
  params?: PlainMap;
  expressions?: Record<string, string>;
  insight?: { id?: string };
  /** What reports of its blocks say about the insight. */
  reportIds?: ReportEventParams;
  /** The choices that its start brought along. */
  presets?: unknown;
  lang?: string;
  defaultLang?: string;
  /** The skin of the widget that opened the story; without one the story gets its own. */
  uxCtrl?: StorySkin;
  showTitle?: unknown;
  iconType?: string;
  cssClass?: string;
  /** Shows one dialog at a time, with buttons that lead on and back. */
  isSingleDialogMode?: boolean;
  /** What the last of those buttons does. */
  closeHandler?: () => void;
  /** Called with the element at whose end the customer can rate the story. */
  onRatingReady?: (container: HTMLElement) => void;
  dlgClickHandler?: (content: HTMLElement) => void;
  resizeHandler?: (height: number, container: HTMLElement) => void;
  onStartHandleEvent?: (height: number, container: HTMLElement) => void;
  onEndHandleEvent?: (container: HTMLElement) => void;
}

/** The choices that an action brings along for the story that it opens: a map, or its JSON text. */
export function readPresets(payload: unknown): PlainMap {
  if (typeof payload !== "string") return isPlainMap(payload) ? payload : {};
  try {
    return readPresets(JSON.parse(payload || "{}"));
  } catch {
    logger.debug("The choices that came with the story are not JSON");
    return {};
  }
}
