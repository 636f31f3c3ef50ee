/*
 * Builds one nested map out of the core modules and gives their exports the names that hosts call,
 * which often differ from the names inside, as `PEvent` does for `ReportMessage`. The map is built
 * while this module is imported, so before `publishApi` runs `setUpBuild` and publishes it beside
 * `core`; an entry that read a setting right here would read it too early. Namespaces such as
 * `assert` and `json` are spread into ordinary objects, because a module namespace accepts no new
 * or changed properties. Methods that need their own object are wrapped or bound, as with `logger`
 * and `settings.verifyConfig`.
 */
import { BridgeServerProxy } from "../core/api/bridge-server-proxy";
import { chartHelperFactory } from "../core/api/chart-helper-factory";
import { HttpServerProxy } from "../core/api/http-server-proxy";
import * as network from "../core/api/network";
import { quorvane } from "../core/api/quorvane";
import { WidgetBase } from "../core/api/widget-base";
import { WidgetController } from "../core/api/widget-controller";
import { widgetFactory } from "../core/api/widget-factory";
import { encodePostParams, getAbsoluteUrl, urlCheck } from "../core/for-hosts/addresses";
import * as assert from "../core/for-hosts/assert";
import { Base64DecodeEnumerator, Utf8EncodeEnumerator } from "../core/for-hosts/byte-readers";
import { getElementChildNodesText } from "../core/for-hosts/child-texts";
import { bind, Callback, versions, WebAnalytics } from "../core/for-hosts/extras";
import * as json from "../core/for-hosts/json";
import * as maps from "../core/for-hosts/maps";
import { iframeWithPost, openTabWithPost } from "../core/for-hosts/post-form";
import { printHtmlToPdf, printHtmlToPdfWithLoop } from "../core/for-hosts/print";
import { resizeEvents } from "../core/for-hosts/resize-events";
import * as hostStrings from "../core/for-hosts/strings";
import { widgetTexts } from "../core/for-hosts/widget-texts";
import { logger, logLevels } from "../core/log";
import { parseEmoji } from "../core/markup/emoji";
import { isXssScriptDetected } from "../core/markup/script-check";
import { templates } from "../core/markup/templates";
import { messenger } from "../core/messenger";
import { breakpoints } from "../core/page/breakpoints";
import { browserDetector } from "../core/page/browser-detector";
import { DotIndicator } from "../core/page/dot-indicator";
import * as ellipsis from "../core/page/ellipsis";
import * as focus from "../core/page/focus";
import {
  errorMessage,
  type MessageTexts,
  noFilteredInsightsMessage,
  noInsightsMessage,
} from "../core/page/messages";
import * as pictures from "../core/page/remote-assets";
import { ResizeDetector } from "../core/page/resize-detector";
import * as spokenText from "../core/page/spoken-text";
import { theming } from "../core/page/theming";
import { EventBuffer } from "../core/reports/event-buffer";
import { ConsentMessage, ReportMessage } from "../core/reports/report-message";
import { reporter } from "../core/reports/reporter";
import { settings } from "../core/settings/project-settings";
import { storySettings } from "../core/settings/story-settings";
import * as dates from "../core/texts/dates";
import { monthNames, weekDays } from "../core/texts/name-tables";
import { texts } from "../core/texts/texts";
import { decodeBase64, encodeBase64 } from "../core/tools/base64";
import { mergeLayers } from "../core/tools/merge";
import * as oldAndroid from "../core/tools/old-android";
import * as strings from "../core/tools/strings";
import { getUrlParameter } from "../core/tools/url";

/**
 * The names that the first script of a build adds to the global `Quorvane`. `widget-names.ts` has those of the second
 * script. Only hosts and older scripts use them: our modules import each other.
 */
export const apiNames = {
  API: { PServerProxy: HttpServerProxy, PServerProxyNative: BridgeServerProxy, quorvane },

  PLoggerModes: logLevels,
  QuorvResizeDetector: ResizeDetector,
  SkinConfigs: { getBreakPointsObject: () => breakpoints },
  Widget: WidgetBase,
  bind,
  dictionary: texts,
  messenger,
  projectConfiguration: settings,
  pstoryDictionary: { monthNames, weekDays },

  // The wrapper calls the method on `logger`, so `this` is right even if a host takes the function
  // out of the global first, as in `const { alert } = Quorvane`. Publishing `logger.alert` itself
  // would lose its object in that case, and on `Quorvane.alert(...)` the object would be
  // `Quorvane`.
  alert: (message: string) => logger.alert(message),
  // Just the message is passed on. With `["a", "b"].forEach(Quorvane.debug)` the logger gets "a"
  // and then "b", without the index and the array that `forEach` adds.
  debug: (message: string) => logger.debug(message),
  // Unlike its neighbours, this one forwards every argument. Its parameter types are taken from
  // `logger.error`, so a change of that signature applies here without an edit, and callers in
  // hosts are affected by it directly.
  error: (...args: Parameters<typeof logger.error>) => logger.error(...args),
  // There is no level of its own behind this name: `Quorvane.log("a")` and `Quorvane.debug("a")`
  // both end in `logger.debug("a")`, so whatever the logger does with debug messages applies to
  // both.
  log: (message: string) => logger.debug(message),
  // As in the wrappers above, the method is looked up on `logger` at the time of the call, so a
  // method that is replaced on `logger` later is used here too. A direct reference would keep the
  // earlier one.
  verbose: (message: string) => logger.verbose(message),

  UI: {
    PWidgetCtrl: WidgetController,
    PWidgetFactory: widgetFactory,
    PWidgetsTextsFactory: widgetTexts,
    TemplateEngine: { templates },
  },

  processor: { PStoryConfig: storySettings },

  story: { BlockChartFactory: chartHelperFactory, PWebAnalytics: WebAnalytics },

  utils: {
    DotAnimation: { bindDotEventsForAnimation: DotIndicator },
    PEvent: ReportMessage,
    PEventOptInOut: ConsentMessage,
    PEventReporting: reporter,
    PEventsBuffer: EventBuffer,
    PLogger: logger,
    PResizeUIEventManager: resizeEvents,
    accessibility: {
      addAltTextToElement: spokenText.addAltTextToElement,
      appendAltTextToElement: spokenText.appendAltTextToElement,
      firstChildFocusable: focus.firstChildFocusable,
      formatAccessibleDate: spokenText.formatAccessibleDate,
      getElementChildNodesText: getElementChildNodesText,
      isFocusable: focus.isFocusable,
      putFocus: focus.putFocus,
      putFocusAttr: focus.putFocusAttr,
      removeFocusAttr: focus.removeFocusAttr,
      trackFocus: focus.trackFocus,
    },
    assert: { ...assert },
    date: {
      dayName: dates.spokenDay,
      dayNumber: dates.dayNumber,
      getStaticDate: dates.readDate,
      monthName: dates.monthName,
      monthNumber: dates.monthNumber,
      nthDate: dates.nthDate,
      yearNumber: dates.yearNumber,
    },
    dictionary: { ...maps },
    emojisHelper: { parseEmoji },
    encodeDecode: {
      Base64: {
        codex: "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/=",
        decode: decodeBase64,
        encode: encodeBase64,
      },
      Base64DecodeEnumerator,
      Utf8EncodeEnumerator,
    },
    json: { ...json },
    messages: {
      // `String` turns the result into a primitive string, so that callers can join it to other
      // markup or assign it to `innerHTML` without knowing the type that our own modules work
      // with. Code inside the modules imports the function directly and gets its result
      // unconverted.
      errorMessage: (words: MessageTexts) => String(errorMessage(words)),
      // The bare name in the function body is the import at the top, not this property, because
      // keys of an object literal create no variables. That is why the wrapper can have the same
      // name without calling itself.
      noFilteredInsightsMessage: (words: MessageTexts) => String(noFilteredInsightsMessage(words)),
      noInsightsMessage: (words: MessageTexts) => String(noInsightsMessage(words)),
    },
    network: { ...network },
    print: { printHtmlToPdf, printHtmlToPdfWithLoop },
    projectConf: { verifyConfig: settings.verifyConfig.bind(settings) },
    quorvBrowserDetector: browserDetector,
    quorvHelper: { ...oldAndroid, deepObjectExtend: mergeLayers },
    quorvMultiLineEllipsis: { ...ellipsis },
    quorvTheming: theming,
    quorvValidator: { isXssScriptDetected },
    quorvVersioning: versions,
    remoteAssets: {
      finishedLoading: pictures.finishedLoading,
      getEBLocalBaseUrl: pictures.getEBLocalBaseUrl,
      getWrapperLocalBaseUrl: pictures.getWrapperLocalBaseUrl,
      removeAssetLoadingTriesAttr: pictures.removeAssetLoadingTriesAttr,
      setAssetLoadingTriesAttr: pictures.setAssetLoadingTriesAttr,
      setAssetsConfig: pictures.setAssetsConfig,
      setDefaultAsset: pictures.setDefaultAsset,
    },
    scope: { Callback, bind },
    string: {
      StringBuffer: hostStrings.StringBuffer,
      addClass: hostStrings.addClass,
      decodeHTMLSpecialCharecters: hostStrings.decodeHTMLSpecialCharecters,
      extractContent: strings.extractContent,
      isEmpty: strings.isEmpty,
      isString: strings.isString,
      isValidString: hostStrings.isValidString,
      removeClass: hostStrings.removeClass,
      replaceNewLine: hostStrings.replaceNewLine,
      stripSpecialChars: strings.stripSpecialChars,
      stripTags: hostStrings.stripTags,
      textWidth: strings.textWidth,
      truncateLongWords: hostStrings.truncateLongWords,
    },
    url: {
      encodePostParams,
      getAbsoluteUrl,
      // Takes the name alone, so further arguments from a caller are dropped here and never reach
      // `getUrlParameter`. Giving that function another parameter therefore changes nothing for
      // hosts until this wrapper passes it on.
      getParameterByName: (name: string) => getUrlParameter(name),
      iframeWithPost,
      openTabWithPost,
      urlCheck,
    },
  },
};
