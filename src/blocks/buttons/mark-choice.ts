import { spokenPosition, spokenText, texts } from "#core";

/** Marks the chosen option for screen readers, and checks its radio button: a tap beside that does not. */
export function markChoice(frame: HTMLElement, isQuestion = false) {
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
    if (isQuestion && label) label.ariaLabel = describeAnswer(text, i, radios.length, radio.checked);
  });
}

function describeAnswer(text: string, index: number, count: number, isChosen: boolean) {
  const state = texts.getText(isChosen ? "accessibilitySelected" : "accessibilityUnSelected");
  return [texts.getText("accessibilityRadioButton"), spokenPosition(index, count), text, state].join(", ");
}
