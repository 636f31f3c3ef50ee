/*
 * Calls templates by the names under which hosts find them and compares the markup. The cases
 * cover an empty list, the escaping of `&`, and option values taken from a list's index or an
 * object's key.
 */
import { expect, test } from "vitest";
import { apiNames } from "../../../src/builds/api-names";
import "#widgets";

const { templates } = apiNames.UI.TemplateEngine;

test.each([
  ["tmpl-quorv-teasers", { posts: [] }, ""],
  [
    "tmpl-quorv-teasers",
    { posts: [{ id: "7", teaser: { title: "Rent & more" } }] },
    '<div class="quorv-teaser" id="7">Rent &amp; more</div>',
  ],
  ["flow-selector-tmpl", [{ name: "A" }], '<select id="flow-selector"><option value="0">A</option></select>'],
  [
    "flow-selector-tmpl",
    { a: { name: "A" } },
    '<select id="flow-selector"><option value="a">A</option></select>',
  ],
])("hosts find %s and fill it with %j", (id, context, markup) => {
  expect(templates[id]?.(context).replace(/\s*\n\s*/g, "")).toBe(markup);
});
