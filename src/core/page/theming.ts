import type { StartConfig } from "../api/host";
import { session } from "../api/session";
import { logger } from "../log";
import { settings } from "../settings/project-settings";
import { colorOfText, isColor, isReadable } from "./colors";
import type { ElementLike } from "./elements";
import { elementOf, elementsOf } from "./elements";
import type { ThemeColors } from "./theme-rules";
import { readableColor, themeRules } from "./theme-rules";

/**
 * A theme has these colours under the same names ("brandColor"), the look as "--quorv-brand" and so on. Its header
 * colour is not among them: `--quorv-header` colours all text, but hosts mean what `themeRules` lists.
 */
const lookColors = ["brand", "inflow", "outflow", "picker", "dates", "alert"];

type RuleParts = [selectors: string, property: string, color: string, extra?: string];

function writeRule(themeClass: string, ...[selectors, property, color, extra = ""]: RuleParts) {
  return `.quorv-theme-${themeClass} ${selectors}{${property}: ${color} !important;${extra}}\n`;
}

/** Recolours the widgets for a host. */
export class Theming {
  /** A page has one theme: later starts find the rules of the first one. */
  styleInitiated = false;
  classObj: Record<string, unknown> = {};

  initTheme(colors: ThemeColors | null | undefined) {
    if (typeof colors !== "object" || colors === null) {
      console.error("Non-object provided to quorvTheming util.");
      return false;
    }
    this.classObj = { ...colors };
    this.createStyleTag();
    for (const [key, color] of Object.entries(colors)) {
      if (isColor(String(color)) && !isReadable(String(color), "white", 3)) {
        logger.debug(`The colour '${color}' of '${key}' is too pale for text on white`);
      }
    }
  }

  /** Pages that allow styles only from files refuse a style element, the one way of Safari before 16.4. */
  createStyleTag() {
    const rules = this.createClasses();
    if ("adoptedStyleSheets" in document) {
      const sheet = new CSSStyleSheet();
      sheet.replaceSync(rules);
      document.adoptedStyleSheets = [...document.adoptedStyleSheets, sheet];
    } else {
      const style = (document as Document).createElement("style");
      style.textContent = rules;
      (document as Document).head.append(style);
    }
    this.styleInitiated = true;
  }

  /** Every rule of the theme: classes that widgets put on, each with the elements that it colours. */
  createClasses() {
    return Object.entries(this.classObj)
      .map(([key, color]) => (this.validateColor(color, key) ? this.createColorClasses(key, color) : ""))
      .join("");
  }

  private createColorClasses(key: string, color: string) {
    const name = CSS.escape(key);
    const rules = [
      writeRule(`${name}-background`, "", "background-color", color),
      writeRule(`${name}-color`, "", "color", color),
    ];
    for (const [themeClass, places] of Object.entries(themeRules[key] ?? {})) {
      for (const [selectors, paint] of Object.entries(places)) {
        const scoped = selectors.replace(", ", `, .quorv-theme-${themeClass} `);
        if (paint === readableColor) rules.push(writeRule(themeClass, scoped, "color", colorOfText(color)));
        else {
          const [property, extra] = typeof paint === "string" ? [paint] : paint;
          rules.push(writeRule(themeClass, scoped, property, color, extra));
        }
      }
    }
    return rules.join("");
  }

  generateCssString(configName: string, className: string, ...rule: RuleParts) {
    return writeRule(`${configName}-${className}`, ...rule);
  }

  validateColor(value: unknown, key: string): value is string {
    if (typeof value !== "string") {
      console.error("Non string value provided to theme key ", key);
      return false;
    }
    if (isColor(value)) return true;
    console.error("Invalid color value provided to theme key", key);
    return false;
  }

  validateDOMElement(value: unknown): value is Element {
    const { nodeType, nodeName } = Object(value) as Partial<Node>;
    return nodeType === Node.ELEMENT_NODE && typeof nodeName === "string";
  }

  addClassToElement(value: ElementLike | null | undefined, themeClass: string) {
    const elements = elementsOf(value);
    for (const element of elements) if (this.validateDOMElement(element)) element.classList.add(themeClass);
    if (elements.length === 0 || !elements.every(this.validateDOMElement)) {
      console.error("Non HTML DOM element provided to quorvTheming.addClassToElement method");
    }
  }

  /** Gives the theme's colours to the look itself, so that parts without a theme class follow too. */
  colorLook(value: ElementLike) {
    const style = elementOf(value)?.style;
    const setColor = (name: string, color: string) => style?.setProperty(`--quorv-${name}`, color);
    for (const name of lookColors) {
      const color = this.classObj[`${name}Color`];
      if (typeof color !== "string" || !isColor(color)) continue;
      setColor(name, color);
      if (name === "brand") {
        setColor("on-brand", isReadable("white", color) ? "white" : "black");
        setColor("brand-text", color);
      }
      if (name === "inflow") setColor("inflow-text", color);
      if (name === "picker") setColor("chosen-tab", colorOfText(color));
    }
  }
}

export const theming = new Theming();

/** The colours that hosts have chosen for this page. */
export const hostTheme = (): ThemeColors => session.config.theme ?? {};

/** Lets a colour of the host's theme, if it has one, colour some elements. */
export function putThemeColor(elements: Iterable<Element>, color: keyof ThemeColors, use = "color") {
  if (!hostTheme()[color]) return;
  for (const element of elements) element.classList.add(`quorv-theme-${color}-${use}`);
}

/**
 * Takes the theme of a start. Where a project lets no host recolour the widgets, or the customer has chosen colours for
 * all programs, none of them gets to see one.
 */
export function startTheme(config: StartConfig, shared: StartConfig) {
  if (!settings.read("allowExternalTheme") || matchMedia("(forced-colors: active)").matches) {
    if (shared.theme) shared.theme = null;
  } else if (config.theme && Object.keys(config.theme).length > 0 && !theming.styleInitiated) {
    theming.initTheme(config.theme);
  }
}
