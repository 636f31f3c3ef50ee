import { onTestFinished, vi } from "vitest";
import { append, markupTemplate, messenger } from "#core";
import type { DialogDefinition } from "#processing";
import { Story, type StoryConfig } from "#story";
import "./load-build";

/** An empty page with a title bar and the element of a story, as the story widget creates them. */
export function makeStoryElement() {
  document.body.innerHTML = `<div id="quorv-responsive-container" class="quorv-mobile"><div></div></div>`;
  const widget = document.querySelector("#quorv-responsive-container > div") as HTMLElement;
  return append(widget, markupTemplate("tmpl-pstory-title")({ showBackButton: true })) as HTMLElement;
}

/** Opens a story whose dialogs share their English texts. */
export function openStory(
  dialogs: DialogDefinition[],
  texts: Record<string, string> = {},
  config: Partial<StoryConfig> = {},
) {
  const element = makeStoryElement();
  const byDialog = Object.fromEntries(dialogs.map(({ id }) => [id, { en: texts }]));
  const story = new Story({ flowDef: { storyId: "bill", dialogs }, texts: byDialog, ...config });
  story.start(element);
  return { story, element };
}

/** The failures that stories dispatch until the test ends. The story widget shows its error screen for them. */
export function recordFailures() {
  const failures = vi.fn();
  const onFailure = (_event: unknown, failure: unknown) => failures(failure);
  messenger.listen(messenger.MSG_SECURITY_ERROR, onFailure);
  onTestFinished(() => messenger.removeListener(messenger.MSG_SECURITY_ERROR, onFailure));
  return failures;
}
