/*
 * Replies are checked as JSON text for markup and phrases that could run scripts or load and open
 * other pages, without refusing ordinary sentences.
 */
import { expect, test } from "vitest";
import { isXssScriptDetected } from "#core";

test.each([
  "<script>steal()</script>",
  "</SCRIPT ><b>x</b>",
  "<style>* { display: none }</style>",
  "<svg onload=steal()>",
  "<video onerror=steal()>",
  "<img src=//else.example/x>",
  "<a href=//else.example>Sign in</a>",
  "javascript:steal()",
  "background: url(//else.example)",
  "<meta content='0;url=//else.example'>",
  "Click for alert(1)",
  "redirect 5 //else.example",
])("a reply with %s in it is not shown", (text) => {
  expect(isXssScriptDetected(JSON.stringify({ insights: [{ text }] }))).toBe(true);
});

// Near misses: "manuscript" contains "script", "alert" and a parenthesis are apart, and "Redirect"
// has no delay and address after it.
test.each([
  "Your manuscript club costs <b class='quorv-amount'>$5</b> & more",
  "Stay alert: your balance is low (below $20)",
  "Redirect payments to your savings",
])("a customer may read: %s", (text) => {
  expect(isXssScriptDetected(JSON.stringify({ insights: [{ text }] }))).toBe(false);
});
