import type { VersionRow } from "#story";

export interface QuestionVersion extends VersionRow {
  template: string;
  /** The classes of the root. */
  root: string;
  /** Marks show the progress, unless the project turns them off. Otherwise it is written as a text. */
  hasMarks?: true;
  /** The tick or cross is before the answer. */
  hasIconFirst?: true;
}

/** By the names of the catalog. */
export const questionVersions: Record<string, QuestionVersion> = {
  TriviaBlock: { template: "trivia", root: "quorv-trivia-container" },
  TriviaBlockTRV1: {
    code: "TRV-1",
    template: "trivia-trv1",
    root: "quorv-trivia-container quorv-trivia-trv1",
  },
  TriviaBlockTRV3: {
    code: "TRV-3",
    template: "trivia-trv3",
    root: "quorv-trivia-container-trv3 quorv-trivia",
    hasMarks: true,
  },
  TriviaBlockTRV4: {
    code: "TRV-4",
    template: "trivia-trv4",
    root: "quorv-trivia-container-trv4 quorv-trivia",
    hasMarks: true,
    hasIconFirst: true,
  },
};

export interface CounterVersion extends VersionRow {
  template: string;
  /** Its bar is in a container, or consists of one piece for each question. */
  bar?: "in a container" | "in pieces";
}

export const counterVersions: Record<string, CounterVersion> = {
  CounterBlock: { template: "counter-scr1" },
  CounterBlockSCR1: { code: "SCR-1", template: "counter-scr1" },
  CounterBlockSCR2: { code: "SCR-2", template: "counter-scr2", bar: "in a container" },
  CounterBlockSCR4: { code: "SCR-4", template: "counter-scr4", bar: "in pieces" },
};
