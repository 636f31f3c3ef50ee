import { createDefaultSettings, readSettings, writeSettings } from "../stored-settings";

let settings = readSettings(() => sessionStorage);

const fields = [...document.querySelectorAll<HTMLInputElement>("[data-feature]")];

for (const field of fields) {
  const group = settings[field.dataset.feature ?? ""] ?? {};
  if (field.id in group) {
    if (field.type === "checkbox") field.checked = group[field.id] === true;
    else field.value = String(group[field.id]);
  }
  field.addEventListener("change", () => {
    const feature = field.dataset.feature ?? "";
    const value = field.type === "checkbox" ? field.checked : field.value;
    // An emptied field keeps its stored value.
    if (value !== "") settings[feature] = { ...settings[feature], [field.id]: value };
  });
}

document.querySelector("form")?.addEventListener("reset", () => {
  settings = createDefaultSettings();
});

document
  .querySelector(".close")
  ?.addEventListener("click", () => writeSettings(() => sessionStorage, settings));
