import { storySettings } from "../settings/story-settings";

/**
 * A negative amount or share, as in "-$50.25" or "-3%", and what comes before it: after a letter, a digit or a currency
 * the minus is a hyphen. The cents may be in an element of their own.
 */
const negative =
  /(^|[^\p{L}\p{Sc}\d\s]|(?:^|\D)\s)(\p{Sc}?[-−])(\p{Sc}?\d(?:(?:<[^<>]*>|[.,])*[\d%\p{Sc}])*)/gu;

/** Most texts have no minus before a digit. This check takes a fraction of the time. */
const hasMinus = /[-−]\p{Sc}?\d/u;

/**
 * In right-to-left languages a minus would move behind its digits, or stay alone at the end of a line. Invisible marks
 * keep it in front of them.
 */
export const keepMinusInFront = (text: string) =>
  storySettings.isRtl() && hasMinus.test(text) ? text.replace(negative, "$1\u2066$2\u2060$3\u2069") : text;
