import { append, contentSize, fill, markup, refuseScripts } from "#core";
import type { Story } from "./story";

/** Finds something in the title bar that the story widget has put beside the story's element. */
function findInTitleBar({ parentEl }: Story, selector: string) {
  for (const sibling of parentEl.parentElement?.children ?? []) {
    const found = sibling === parentEl ? null : sibling.querySelector<HTMLElement>(selector);
    if (found) return found;
  }
  return undefined;
}

/** Writes title and subtitle into the bar above the story, or, where there is none, the title into the story. */
export function renderTitle(story: Story) {
  const title = story.getTitle();
  const subtitle = story.getSubtitle();
  refuseScripts([title, subtitle]);
  let place = findInTitleBar(story, ".pstory-title-text");
  if (!place) {
    const own = append(story.el, story.getTemplate("#tmpl-pstory-title-inside-story")({ title }));
    place = own?.querySelector<HTMLElement>(".pstory-title-text") ?? undefined;
  }
  const subtitlePlace = findInTitleBar(story, ".pstory-subtitle-text");
  if (subtitlePlace) fill(subtitlePlace, markup(subtitle));
  const { iconType } = story.cfg;
  if (iconType) {
    findInTitleBar(story, ".pstory-title .quorv-teaser-image")?.classList.add(`quorv-${iconType}`);
  }
  if (!place) return;
  fill(place, markup(title));
  place.setAttribute("role", "text");
  place.ariaLabel = `${place.textContent}, heading level 1`;
}

/** Gives the story the height that the title bar leaves. */
export function makeRoomForTitle(story: Story) {
  const { el, frameEl } = story;
  const bar = findInTitleBar(story, ".pstory-title-wrapper");
  if (!bar) return;
  const taken = contentSize(bar).height;
  let space: HTMLElement | null = el.closest<HTMLElement>(".quorvane-widgets-wrapper");
  if (!space?.offsetHeight) space = frameEl;
  while (space && !space.offsetHeight) space = space.parentElement;
  const target = el.closest<HTMLElement>("#story-frame-container") ?? frameEl;
  if (space) target.style.height = `${space.clientHeight - taken}px`;
}
