/*
 * Turns the submitted form into the address of the next page, whose query string carries the start
 * parameters.
 */
import { field } from "../fields";

declare global {
  interface Window {
    /** The page that opens after the sign-in, without ".html". */
    indexPageName?: unknown;
  }
}

// Keeps a name that is already set, even an empty one, which `signIn` then refuses.
window.indexPageName ??= "home";

/** A label is above its field while the field has the focus or contains text. */
for (const input of document.querySelectorAll<HTMLInputElement>("#userId, #password")) {
  const label = input.labels?.[0];
  input.addEventListener("focus", () => label?.classList.add("active"));
  input.addEventListener("blur", () => label?.classList.toggle("active", input.value !== ""));
}

function signIn() {
  const { indexPageName } = window;
  const userId = field("userId").value;
  if (!userId) {
    alert("Please fill out all inputs");
    return;
  }
  if (typeof indexPageName !== "string" || !indexPageName) {
    alert(`Invalid redirect page name: '${indexPageName}'`);
    return;
  }
  // `isPredefined` is sent although it is false: `postToServer` reads the text "false" as leave to
  // ask the server.
  const parameters = {
    userId,
    lang: field("lang").value,
    channel: "web",
    teasersView: field("teasersView").value,
    isPayload: field("isPayload").value,
    pserverUrl: "../../quorvane/execute",
    isPredefined: false,
    enableTransactionModal: field("enableTransactionModal").checked,
  };
  // Encoding keeps a value in one piece: the user id "a&b" becomes `userId=a%26b`.
  const query = Object.entries(parameters).map(([key, value]) => `${key}=${encodeURIComponent(value)}`);
  location.assign(`${indexPageName}.html?${query.join("&")}`);
}

document.querySelector("form")?.addEventListener("submit", (event) => {
  // Otherwise the browser would submit the form itself and load its reply.
  event.preventDefault();
  signIn();
});
