import * as accessibility from "./accessibility";
import { breakpoints } from "./breakpoints";
import { browserDetector } from "./browser-detector";
import { DotIndicator } from "./dot-indicator";
import * as ellipsis from "./ellipsis";
import { printHtmlToPdf, printHtmlToPdfWithLoop } from "./print";
import * as remoteAssets from "./remote-assets";
import { ResizeDetector } from "./resize-detector";
import { resizeEvents } from "./resize-events";
import { theming } from "./theming";

/** The public names of what core does with the page. */
export const pagePublicNames = {
  SkinConfigs: { getBreakPointsObject: () => breakpoints },
  QuorvResizeDetector: ResizeDetector,
};

export const pageUtilities = {
  accessibility: { ...accessibility },
  DotAnimation: { bindDotEventsForAnimation: DotIndicator },
  quorvBrowserDetector: browserDetector,
  quorvMultiLineEllipsis: { ...ellipsis },
  remoteAssets: { ...remoteAssets },
  quorvTheming: theming,
  print: { printHtmlToPdf, printHtmlToPdfWithLoop },
  PResizeUIEventManager: resizeEvents,
};
