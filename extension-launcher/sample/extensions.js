/**
 * Sample extensions by service id, with the replies of the service to a launch and to a launch page.
 *
 * @typedef {object} Extension
 * @property {number} [launchStatus]
 * @property {string} [launchVersion]
 * @property {number} [initStatus]
 * @property {import("../pages/extension-content").ExtensionContent} [content]
 * @property {string} [answerPage] what the service shows to a posted form
 */

const clientInfo = {
  inlineCss: `
    .card { padding: 20px; border-radius: 18px; background: #f1f5f9; color: #14263a; font: 1rem/1.5 system-ui; }
    .card h1 { margin: 0 0 8px; font-size: 1.25rem; }
    .card a { color: #0059b1; }`,
  remoteCss: [],
  pageFragments: [
    `<div data-role="page" id="client"><div data-role="content"><div class="card">
       <h1>Dana Levi</h1>
       <p>Your details are up to date.</p>
       <p><a href="#address">Address</a></p>
     </div></div></div>`,
    `<div data-role="page" id="address"><div data-role="content"><div class="card">
       <h1>Address</h1>
       <p>12 Harbour Street</p>
     </div></div></div>`,
  ],
  inlineJavaScript: `
    $.mobile.changePage("#client");
    function save() { zintx.setTitle("Saved"); }`,
  remoteJavaScript: [{ source: "/extensions/client-info.js", loadVerificationJs: "clientInfo.isLoaded" }],
};

/** @type {Record<string, Extension>} */
export const extensions = {
  clientInfo: { launchVersion: "mPF-1.3.0", content: clientInfo },
  newerClientInfo: { launchVersion: "mPF-1.4.5", content: clientInfo },
  closed: { launchStatus: 403 },
  outOfOrder: { launchVersion: "mPF-1.3.0", initStatus: 500 },
  form: { launchVersion: "formPost", answerPage: "<h1>Your form</h1><p>We know who you are.</p>" },
};
