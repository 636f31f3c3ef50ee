/*
 * Gathers the functions of the small tools into one object, grouped under the names that hosts
 * call. Some public names differ from the internal ones: getStaticDate is readDate, and
 * deepObjectExtend is mergeLayers. Where a whole module is spread, each of its exports becomes
 * public under its own name, so renaming, adding or removing an export there changes what hosts
 * can call.
 */
import { parseEmoji } from "../markup/emoji";
import {
  errorMessage,
  type MessageTexts,
  noFilteredInsightsMessage,
  noInsightsMessage,
} from "../markup/messages";
import * as assert from "./assert";
import { decodeBase64, encodeBase64 } from "./base64";
import { Base64DecodeEnumerator, Utf8EncodeEnumerator } from "./byte-readers";
import { dayName, dayNumber, monthName, monthNumber, nthDate, readDate, yearNumber } from "./dates";
import * as json from "./json";
import * as maps from "./maps";
import { mergeLayers } from "./merge";
import * as oldAndroid from "./old-android";
import { iframeWithPost, openTabWithPost } from "./post-form";
import * as strings from "./strings";
import { encodePostParams, getAbsoluteUrl, getUrlParameter, urlCheck } from "./url";

/** The public names of the small tools. Several serve only the pages of hosts. */
export const toolNames = {
  assert: { ...assert },
  date: { getStaticDate: readDate, dayNumber, dayName, monthName, monthNumber, yearNumber, nthDate },
  dictionary: { ...maps },
  emojisHelper: { parseEmoji },
  encodeDecode: {
    Base64: {
      codex: "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/=",
      encode: encodeBase64,
      decode: decodeBase64,
    },
    Utf8EncodeEnumerator,
    Base64DecodeEnumerator,
  },
  json: { ...json },
  messages: {
    // String() gives hosts a plain string, whatever kind of value the message function returns.
    errorMessage: (texts: MessageTexts) => String(errorMessage(texts)),
    noInsightsMessage: (texts: MessageTexts) => String(noInsightsMessage(texts)),
    noFilteredInsightsMessage: (texts: MessageTexts) => String(noFilteredInsightsMessage(texts)),
  },
  quorvHelper: { ...oldAndroid, deepObjectExtend: mergeLayers },
  string: { ...strings },
  url: {
    // Passes on the name alone, so a second argument from a host can't replace the page's own
    // query.
    getParameterByName: (name: string) => getUrlParameter(name),
    getAbsoluteUrl,
    openTabWithPost,
    iframeWithPost,
    urlCheck,
    encodePostParams,
  },
};
