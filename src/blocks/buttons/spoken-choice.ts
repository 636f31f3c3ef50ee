import { spokenPosition, spokenText, texts } from "#core";

/** Marks what is chosen, for screen readers and for the browser: a tap beside a radio button does not check it. */
export function speakChoice(frame: HTMLElement, isQuestion = false) {
  for (const control of frame.querySelectorAll(".pstory-regular-button, .pstory-toggle-button")) {
    control.ariaPressed = control.classList.contains("quorv-selected") ? "true" : null;
  }
  const radios = [...frame.querySelectorAll<HTMLInputElement>(".pstory-radio-button input")];
  radios.forEach((radio, i) => {
    const label = radio.nextElementSibling;
    radio.checked = radio.parentElement?.classList.contains("quorv-selected") ?? false;
    const text = label ? spokenText(label) : "";
    // The browser links a label to the first radio button with its id, which may belong to another question.
    radio.ariaLabel = text;
    if (isQuestion && label) label.ariaLabel = speakAnswer(text, i, radios.length, radio.checked);
  });
}

function speakAnswer(text: string, index: number, count: number, isChosen: boolean) {
  const state = texts.getText(isChosen ? "accessibilitySelected" : "accessibilityUnSelected");
  return [texts.getText("accessibilityRadioButton"), spokenPosition(index, count), text, state].join(", ");
}
