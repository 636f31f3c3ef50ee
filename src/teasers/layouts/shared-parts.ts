import { findTemplate, type Markup, markupTemplate, type Template } from "#core";
import type { CardContext } from "../card-context";

/** What draws the parts that several layouts have. */
const parts = new Map<string, Template>();

/** A part of many layouts. Hosts may use another template for all of them. */
export const sharedPart =
  (name: string, draw: (card: CardContext) => Markup) =>
  (card: CardContext): Markup =>
    (parts.get(name) ?? draw)(card);

/** Lets a template draw a part. A template that does not exist changes nothing. */
export function registerPart(name: string, templateId: string) {
  if (findTemplate(templateId)) parts.set(name, markupTemplate(templateId));
}
