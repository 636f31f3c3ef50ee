import { readFileSync } from "node:fs";

const id = "\0core-on-page";

/**
 * Lets a script take core from the page, where the API script has put it, instead of bundling it. It reads each name once,
 * which is shorter than `Quorvane.core.name` at every use, and faster.
 * @param {string[]} sources the files that may import names from core
 * @returns {import("vite").Plugin}
 */
export function coreOnPage(sources) {
  const imports = sources.flatMap((file) => {
    return [...readFileSync(file, "utf8").matchAll(/^import \{([^}]+)\} from "#core"/gm)];
  });
  const words = imports.flatMap(([, list = ""]) =>
    list.split(",").map((entry) => entry.trim().split(" ")[0]),
  );
  const names = [...new Set(words)].filter((word) => word && word !== "type");
  const code = ["const { core } = Quorvane;", ...names.map((name) => `export const ${name} = core.${name};`)];
  return {
    name: "core-on-page",
    resolveId: { order: "pre", handler: (source) => (source === "#core" ? id : null) },
    load: (loaded) => (loaded === id ? code.join("\n") : null),
  };
}
