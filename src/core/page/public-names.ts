/*
 * Collects the page helpers in two plain objects whose keys are the names for callers outside
 * core, so a helper can be renamed inside while its key here must stay.
 */
import { breakpoints } from "./breakpoints";
import { browserDetector } from "./browser-detector";
import { DotIndicator } from "./dot-indicator";
import * as ellipsis from "./ellipsis";
import * as focus from "./focus";
import { printHtmlToPdf, printHtmlToPdfWithLoop } from "./print";
import * as remoteAssets from "./remote-assets";
import { ResizeDetector } from "./resize-detector";
import { resizeEvents } from "./resize-events";
import * as spokenText from "./spoken-text";
import { theming } from "./theming";

/** The public names of what core does with the page. */
export const pagePublicNames = {
  SkinConfigs: { getBreakPointsObject: () => breakpoints },
  QuorvResizeDetector: ResizeDetector,
};

/**
 * The spreads copy the exports of whole modules when this one loads, so a new or renamed export
 * there changes these names too. If both modules under "accessibility" export the same name, the
 * later spread wins.
 */
export const pageUtilities = {
  accessibility: { ...focus, ...spokenText },
  DotAnimation: { bindDotEventsForAnimation: DotIndicator },
  quorvBrowserDetector: browserDetector,
  quorvMultiLineEllipsis: { ...ellipsis },
  remoteAssets: { ...remoteAssets },
  quorvTheming: theming,
  print: { printHtmlToPdf, printHtmlToPdfWithLoop },
  PResizeUIEventManager: resizeEvents,
};
