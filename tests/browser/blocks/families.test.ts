/*
 * Keeps the tables that connect block types, versions, classes and processors consistent with each
 * other. One test is generated per version that has a class, and draws a block of that type with a
 * skin that asks for this version. The definitions give each type just enough to show something,
 * so a type that needs data to be drawn needs an entry there. The last test draws nothing and only
 * follows the names in the tables.
 */
import { expect, test, vi } from "vitest";
import { type BlockDefinition, processorClasses, processorNames } from "#processing";
import { blockClasses, blockMapping, defaultBlocks, getClassName, isTypeExist } from "#story";
import { openStory } from "../open-story";
import { skinWith } from "./skin-with";
import { spending, table } from "./spending-chart";

const texts = { name: "Food", one: "1", three: "3" };
const data = {
  accounts: table("id name", ["main", "Main"], ["card", "Card"]),
  months: table("month amount", [4, 300], [5, 2400]),
  payments: table("id transaction date amount", ["a", "Baker", "2026-05-18", 12]),
};
/**
 * One option serves several types of block, so it carries the text under each of the names they
 * read.
 */
const options = [{ id: "food", txt: "name", text: "name", entityTitle: "name", icon: "'food'" }];

/** What the blocks with versions need to show something. */
const definitions: Record<string, Partial<BlockDefinition>> = {
  "account-selector": { src: "accounts", accountText: "name" },
  "bar-chart": spending,
  buttons: { options },
  calendar: { actionableSrc: "payments", startDate: "'2026-05-01'", endDate: "'2026-05-31'" },
  counter: { sumCounter: "one", sumTotal: "three" },
  "entity-list": { options },
  "entity-selector": { options },
  "line-chart": spending,
  "pie-chart": { src: "months", sliceName: "month", sliceValue: "amount" },
  "pin-graph": spending,
  tabs: { tabs: options },
  textboxes: { boxes: [{ label: "name", value: "1" }] },
  tranList: { src: "payments" },
  trivia: { answers: options, questionNumber: 1, totalNumberOfQuestions: 3 },
};

/** Only hosts have the markup of this version. */
const drawnByHosts = "TL-6";

/** All versions of all blocks. Some have no class: they belonged to other builds. */
const versions = Object.entries(blockMapping).flatMap(([type, entry]) =>
  Object.entries(isTypeExist(type) ? entry : { "": entry }).flatMap(([subType, codes]) =>
    Object.keys(codes)
      .filter(
        (version) => version !== drawnByHosts && blockClasses[getClassName(type, version, subType) ?? ""],
      )
      .map((version) => [type, subType, version] as const),
  ),
);

// The cases come from the mapping itself: a version added there is tested without a change here,
// provided its class is registered. Types without subtypes are wrapped under an empty one, so both
// shapes of the mapping yield the same triples.
test.each(versions)("the block '%s' (%s) is drawn in its version %s", (type, subType, version) => {
  // Mistakes in drawing are looked for in the log, as opening the story need not throw. The spy
  // has to be in place before the story opens, and also keeps the output quiet.
  const log = vi.spyOn(console, "error").mockReturnValue();
  // For an empty subtype this is an empty string, and spreading that adds no property, so the
  // block is defined without a subType.
  const kind = subType && { subType };
  openStory([{ id: "only", blocks: [{ ...definitions[type], type, ...kind }] }], texts, {
    data,
    uxCtrl: skinWith(type, { version, ...kind }),
  });
  const [mistake] = log.mock.calls.flat();
  // The tag in angle brackets before the message is cut off, so the failure shows the reason
  // itself.
  if (mistake) throw new Error(`The version ${version} is not drawn. ${mistake.replace(/^<.*?>: /, "")}`);
});

test("each type of block names a processor, and classes or versions that exist", () => {
  // Collected rather than thrown at the first one, so a single run lists all wrong names.
  const mistakes: string[] = [];
  for (const [type, name] of processorNames)
    if (!processorClasses[name]) mistakes.push(`No family has the processor '${name}' of the type '${type}'`);
  for (const [type, drawnBy] of Object.entries(defaultBlocks)) {
    // A type has either one drawing name or one for each subtype. The single name is turned into a
    // list with an empty subtype, so one loop handles both.
    const choices = typeof drawnBy === "object" ? Object.entries(drawnBy) : [["", String(drawnBy)]];
    for (const [subType, name = ""] of choices) {
      // A name may be a version, which is first translated to its class, or already the name of a
      // class, which is then looked up as it is.
      if (!blockClasses[getClassName(type, name, subType) ?? name])
        mistakes.push(`'${type}' is drawn by '${name}', which is neither a class nor one of its versions`);
    }
  }
  expect(mistakes).toEqual([]);
});
