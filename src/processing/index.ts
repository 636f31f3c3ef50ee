/** The public face of story processing: a story's definition, texts and facts become layout data. */
export * from "./contracts";
