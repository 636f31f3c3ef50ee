import { append, contentSize, fill, type Markup, markup, rejectScripts, texts } from "#core";

/** Finds an element in the title bar, which the story widget has put beside the element of the story. */
function findInTitleBar(storyContainer: Element, selector: string) {
  for (const sibling of storyContainer.parentElement?.children ?? []) {
    const found = sibling === storyContainer ? null : sibling.querySelector<HTMLElement>(selector);
    if (found) return found;
  }
  return undefined;
}

interface StoryHeading {
  title: string;
  subtitle: string;
  /** The picture in the title bar. */
  iconType?: string;
  /** The markup of the title for a story without a title bar. */
  markupInStory: Markup;
}

/** Writes title and subtitle into the title bar, or, without one, the title into the story. */
export function renderTitle(storyContainer: Element, container: Element, heading: StoryHeading) {
  const { title, subtitle, iconType } = heading;
  rejectScripts([title, subtitle]);
  const titleElement =
    findInTitleBar(storyContainer, ".pstory-title-text") ??
    append(container, heading.markupInStory)?.querySelector<HTMLElement>(".pstory-title-text");
  const subtitleElement = findInTitleBar(storyContainer, ".pstory-subtitle-text");
  if (subtitleElement) fill(subtitleElement, markup(subtitle));
  if (iconType) {
    findInTitleBar(storyContainer, ".pstory-title .quorv-teaser-image")?.classList.add(`quorv-${iconType}`);
  }
  if (!titleElement) return;
  fill(titleElement, markup(title));
  titleElement.setAttribute("role", "text");
  titleElement.ariaLabel = `${titleElement.textContent}, ${texts.getText("accessibilityHeading")}`;
}

/** Sets the height of the story to what is left below the title bar. */
export function fitBelowTitle(storyContainer: Element, frame: HTMLElement) {
  const bar = findInTitleBar(storyContainer, ".pstory-title-wrapper");
  if (!bar) return;
  const taken = contentSize(bar).height;
  let space: HTMLElement | null = frame.closest<HTMLElement>(".quorvane-widgets-wrapper");
  if (!space?.offsetHeight) space = frame;
  while (space && !space.offsetHeight) space = space.parentElement;
  const target = frame.closest<HTMLElement>("#story-frame-container") ?? frame;
  if (space) target.style.height = `${space.clientHeight - taken}px`;
}
