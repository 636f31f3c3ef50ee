import { spokenPosition, spokenText, texts } from "#core";

/** Tells screen readers what is chosen, and browsers too, since a tap beside a radio does not turn it on. */
export function speakChoice(frame: HTMLElement, isQuestion = false) {
  for (const control of frame.querySelectorAll(".pstory-regular-button, .pstory-toggle-button")) {
    control.ariaPressed = control.classList.contains("quorv-selected") ? "true" : null;
  }
  const radios = [...frame.querySelectorAll<HTMLInputElement>(".pstory-radio-button input")];
  radios.forEach((radio, i) => {
    const label = radio.nextElementSibling;
    radio.checked = radio.parentElement?.classList.contains("quorv-selected") ?? false;
    const text = label ? spokenText(label) : "";
    // A label belongs to the first radio of its id on the page, which may be that of another question.
    radio.ariaLabel = text;
    if (isQuestion && label) label.ariaLabel = speakAnswer(text, i, radios.length, radio.checked);
  });
}

function speakAnswer(text: string, index: number, count: number, isChosen: boolean) {
  const state = texts.getText(isChosen ? "accessibilitySelected" : "accessibilityUnSelected");
  return [texts.getText("accessibilityRadioButton"), spokenPosition(index, count), text, state].join(", ");
}
