import { findTemplate, markupTemplate } from "#core";
import type { CardContext } from "../card-context";

/** The templates that hosts use for parts, by the names of the parts. Ours have the name as their id. */
const templateIds = new Map<string, string>();

/** A part that several layouts have. */
export const sharedPart = (name: string) => (card: CardContext) =>
  markupTemplate(templateIds.get(name) ?? name)(card);

/** Replaces the template of a part, if the new template exists. */
export function registerPart(name: string, templateId: string) {
  if (findTemplate(templateId)) templateIds.set(name, templateId);
}
