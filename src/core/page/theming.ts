import { logger } from "../log";
import type { ElementLike, StartConfig, ThemeColors } from "../session/host";
import { session } from "../session/session";
import { settings } from "../settings/project-settings";
import { isColor, isReadable, readableTextColor } from "./colors";
import { elementOf, elementsOf } from "./elements";
import { readableColor, themeRules } from "./theme-rules";

/**
 * These colours of a theme ("brandColor") also set variables of the style sheets ("--quorv-brand"). The header colour
 * does not: `--quorv-header` colours all text, but a theme's `headerColor` only the elements in `themeRules`.
 */
const variableColors = ["brand", "inflow", "outflow", "picker", "dates", "alert"];

type RuleParts = [selectors: string, property: string, color: string, extra?: string];

function writeRule(themeClass: string, ...[selectors, property, color, extra = ""]: RuleParts) {
  return `.quorv-theme-${themeClass} ${selectors}{${property}: ${color} !important;${extra}}\n`;
}

/** Applies the colours of a host to the widgets. */
export class Theming {
  /** A page has only one theme: that of the first start that sets one. */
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

  /** A strict Content-Security-Policy forbids style elements. Safari before 16.4 knows nothing else. */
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

  /** All rules of the theme, as text. */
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
    for (const [themeClass, rulesOfClass] of Object.entries(themeRules[key] ?? {})) {
      for (const [selectors, paint] of Object.entries(rulesOfClass)) {
        const scoped = selectors.replace(", ", `, .quorv-theme-${themeClass} `);
        if (paint === readableColor)
          rules.push(writeRule(themeClass, scoped, "color", readableTextColor(color)));
        else {
          const [property, extra] = typeof paint === "string" ? [paint] : paint;
          rules.push(writeRule(themeClass, scoped, property, color, extra));
        }
      }
    }
    return rules.join("");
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

  /** Sets the theme's colours as CSS variables, so that elements without a theme class get them too. */
  setColorVariables(value: ElementLike) {
    const style = elementOf(value)?.style;
    const setColor = (name: string, color: string) => style?.setProperty(`--quorv-${name}`, color);
    for (const name of variableColors) {
      const color = this.classObj[`${name}Color`];
      if (typeof color !== "string" || !isColor(color)) continue;
      setColor(name, color);
      if (name === "brand") {
        setColor("on-brand", isReadable("white", color) ? "white" : "black");
        setColor("brand-text", color);
      }
      if (name === "inflow") setColor("inflow-text", color);
      if (name === "picker") setColor("chosen-tab", readableTextColor(color));
    }
  }

  // For hosts

  generateCssString(configName: string, className: string, ...rule: RuleParts) {
    return writeRule(`${configName}-${className}`, ...rule);
  }
}

export const theming = new Theming();

/** The theme that hosts have set for this page. */
export const hostTheme = (): ThemeColors => session.config.theme ?? {};

/** Adds the class for a colour of the host's theme to some elements, if the theme has that colour. */
export function addThemeClass(elements: Iterable<Element>, color: keyof ThemeColors, use = "color") {
  if (!hostTheme()[color]) return;
  for (const element of elements) element.classList.add(`quorv-theme-${color}-${use}`);
}

/**
 * Applies the theme of a start. There is none if the project forbids themes, or if the customer has chosen colours for
 * all programs.
 */
export function startTheme(config: StartConfig, shared: StartConfig) {
  if (!settings.read("allowExternalTheme") || matchMedia("(forced-colors: active)").matches) {
    if (shared.theme) shared.theme = null;
  } else if (config.theme && Object.keys(config.theme).length > 0 && !theming.styleInitiated) {
    theming.initTheme(config.theme);
  }
}
