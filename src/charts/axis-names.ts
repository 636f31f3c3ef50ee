import { monthNames, storySettings } from "#core";
import { cutText } from "./text-fit";
import type { Measure } from "./text-style";

/** Between two names, in the unit of their positions. */
const gap = 4;

/** Between the chosen name and the next: it is bold, so less is enough. */
const gapOfChosen = 3;

/** Names other than months may be cut, but not shorter than this. */
const shortestName = "Name…";

/** Shortens the names of months: "Sep" for "September", "Sep 2026" for "September 2026". */
export function shorten(name: string) {
  const { lang } = storySettings.configMap;
  const [names, shortNames] = [monthNames[lang], monthNames[`${lang}-short`]];
  return name
    .split(" ")
    .map((word) => shortNames?.[names?.indexOf(word) ?? -1] ?? word)
    .join(" ");
}

const letters = new Map<string, readonly string[]>();

/** The letters of all months, or their numbers in languages that use numbers. */
function lettersOf(locale: string) {
  const known = letters.get(locale);
  if (known) return known;
  const { format } = new Intl.DateTimeFormat(locale, { month: "narrow" });
  const written = Array.from({ length: 12 }, (_, month) => format(new Date(2026, month, 1)));
  letters.set(locale, written);
  return written;
}

/** The position of a short month in the year, or -1 for other names. */
const monthOf = (name: string) => monthNames[`${storySettings.configMap.lang}-short`]?.indexOf(name) ?? -1;

/** Writes a short month as its letter. Other names stay as they are. */
function abbreviate(name: string) {
  const month = monthOf(name);
  return month < 0 ? name : (lettersOf(storySettings.locale)[month] ?? name);
}

/** "Sep" for "Sep 2026". Other names stay as they are. */
function leaveOutYear(name: string) {
  const [month = ""] = name.split(/ \d{4}$/);
  return monthOf(month) < 0 ? name : month;
}

interface Axis {
  /** The middle of each name. */
  positions: readonly number[];
  /** The index of the name that is always shown. */
  chosen: number;
  measure: Measure;
  /** Names must fit between 0 and this width. */
  width?: number;
  /** Months may be single letters, the chosen one only if its name has no room. */
  allowsLetters?: boolean;
}

/** The middle of a name. A name at the end of the axis moves inwards. */
export function middleOf(name: string, index: number, { positions, measure, width }: Axis) {
  const [position = 0, half] = [positions[index], measure(name) / 2];
  return width === undefined ? position : Math.min(Math.max(position, half), width - half);
}

/**
 * The names along an axis, so that none touches the next: the full names, or shorter ones, or only every second, every
 * third and so on. Names that are not shown are empty.
 */
export function fitNames(names: readonly string[], axis: Axis) {
  const { positions, chosen, measure, allowsLetters } = axis;
  const haveGap = (shown: readonly string[], one: number, other: number, minGap = gap) => {
    const [first = "", second = ""] = [shown[one], shown[other]];
    const distance = Math.abs(middleOf(first, one, axis) - middleOf(second, other, axis));
    return (measure(first) + measure(second)) / 2 + minGap <= distance;
  };
  const fits = (shown: readonly string[]) => {
    const indexes = [...shown.keys()].filter((i) => shown[i]);
    return indexes.every((index, i) => i === 0 || haveGap(shown, indexes[i - 1] ?? 0, index));
  };

  if (fits(names)) return names;
  const steps = positions.slice(1).map((position, i) => Math.abs(position - (positions[i] ?? 0)));
  const maxWidth = Math.max(Math.min(...steps) - gap, measure(shortestName));
  const shortened = names.map(shorten);
  if (fits(shortened)) return shortened;
  const short = shortened.map(leaveOutYear).map((name) => {
    return monthOf(name) < 0 ? cutText(name, maxWidth, measure) : name;
  });
  if (fits(short)) return short;

  const shortest = allowsLetters ? short.map(abbreviate) : short;
  let shown = shortest;
  for (let step = 2; !fits(shown) && step <= names.length; step++) {
    shown = shortest.map((name, i) => ((i - chosen) % step === 0 ? name : ""));
  }
  const marked = shown.map((name, i) => (i === chosen ? (short[i] ?? "") : name));
  if (shown !== shortest)
    return marked.map((name, i) => (i === chosen || haveGap(marked, i, chosen) ? name : ""));
  // Every month has its letter. The chosen one keeps it too, if its name would take the place of another.
  const neighbours = [chosen - 1, chosen + 1].filter((i) => marked[i]);
  return neighbours.every((i) => haveGap(marked, i, chosen, gapOfChosen)) ? marked : shown;
}
