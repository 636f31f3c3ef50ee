import { inlineScript } from "../../tools/compile.js";

/**
 * @typedef {object} LaunchPage
 * @property {string} launchVersion
 * @property {string} [framework] version of the mobile page framework; the page without one posts a form
 * @property {string} domLibrary version of the framework's DOM library
 * @property {string} [title]
 * @property {string} [beforeFramework] script that must run before the framework loads
 * @property {string} ownScript what only this page does
 */

/** One row for each launch version that an extension service may ask for. @type {LaunchPage[]} */
export const launchPages = [
  {
    launchVersion: "mPF-1.2.0",
    framework: "1.2.0",
    domLibrary: "1.7.1",
    title: "ZintX",
    ownScript: "own-scripts/mpf-1.2.0.ts",
  },
  {
    launchVersion: "mPF-1.3.0",
    framework: "1.3.0",
    domLibrary: "1.9.1",
    title: "ZintX",
    ownScript: "own-scripts/mpf-1.3.0.ts",
  },
  {
    launchVersion: "mPF-1.4.1",
    framework: "1.4.1",
    domLibrary: "1.9.1",
    ownScript: "own-scripts/mpf-1.4.1.ts",
  },
  {
    launchVersion: "mPF-1.4.5",
    framework: "1.4.5",
    domLibrary: "1.11.3",
    title: "ZintX",
    beforeFramework: "own-scripts/mpf-1.4.5-before-framework.ts",
    ownScript: "own-scripts/mpf-1.4.5.ts",
  },
  {
    launchVersion: "formPost",
    domLibrary: "1.9.1",
    title: "ZintX",
    ownScript: "own-scripts/form-post.ts",
  },
];

/** The files in all pages that use the framework. */
export const sharedFiles = ["launch-pages.css", "bridge.ts", "loader.ts"];

const frameworkBody = `
    <div data-role="page" id="zintx_init_scr"><div data-role="content"></div></div>
    <div data-role="page" id="zintx_error_scr"><div data-role="content" id="errorContent"></div></div>`;

const formBody = `
    <form id="zintxForm" method="POST"><input type="text" class="hidden" id="zintxBody" name="zintxBody"></form>`;

const formStyle = "body { background: #fff; } .hidden { display: none; }";

/**
 * @param {LaunchPage} page
 * @param {string} assets where the host app keeps the framework and its DOM library
 * @param {(file: string) => string} inline the built text of a script or style sheet of this folder
 */
export function describePage(page, assets, inline) {
  const { framework, domLibrary, title, beforeFramework, ownScript } = page;
  /** @param {string} file */
  const script = (file) => inlineScript(inline(file));
  /** @param {string} file */
  const hostScript = (file) => `<script src="${assets}${file}"></script>`;

  const head = framework
    ? [
        `<meta name="viewport" content="initial-scale=1.0, maximum-scale=1.0, user-scalable=no">`,
        title && `<title>${title}</title>`,
        `<link rel="stylesheet" href="${assets}jquery.mobile-${framework}.min.css">`,
        `<style>\n${inline("launch-pages.css")}</style>`,
        hostScript(`jquery-${domLibrary}.min.js`),
        beforeFramework && script(beforeFramework),
        hostScript(`jquery.mobile-${framework}.min.js`),
        script("bridge.ts"),
        script("loader.ts"),
        script(ownScript),
        `<style id="zintxStyle"></style>`,
      ]
    : [
        `<title>${title}</title>`,
        `<style>${formStyle}</style>`,
        hostScript(`jquery-${domLibrary}.min.js`),
        script(ownScript),
      ];

  return `<!doctype html>
<html>
  <head>
    <meta charset="UTF-8">
    ${head.filter(Boolean).join("\n    ")}
  </head>
  <body>${framework ? frameworkBody : formBody}
  </body>
</html>
`;
}
