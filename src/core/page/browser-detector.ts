/** The property of the navigator in which a table below looks for its text. */
type Source = "userAgent" | "vendor" | "platform";

/** Browsers in the order in which they are checked. Many also call themselves "Mozilla", so that comes last. */
const browsers: readonly [source: Source | "opera", text: string, name: string, versionKey: string][] = [
  ["userAgent", "Chrome", "Chrome", "Chrome"],
  ["userAgent", "OmniWeb", "OmniWeb", "OmniWeb/"],
  ["vendor", "Apple", "Safari", "Version"],
  ["opera", "", "Opera", "Version"],
  ["vendor", "iCab", "iCab", "iCab"],
  ["vendor", "KDE", "Konqueror", "Konqueror"],
  ["userAgent", "Firefox", "Firefox", "Firefox"],
  ["vendor", "Camino", "Camino", "Camino"],
  ["userAgent", "Netscape", "Netscape", "Netscape"],
  ["userAgent", "MSIE", "Explorer", "MSIE"],
  ["userAgent", "Gecko", "Mozilla", "rv"],
  ["userAgent", "Mozilla", "Mozilla", "Mozilla"],
];

const systems: readonly [source: Source, text: string, name: string][] = [
  ["platform", "Win", "Windows"],
  ["platform", "Mac", "Mac"],
  ["userAgent", "iPhone", "iPhone/iPod/iPad"],
  ["platform", "Linux", "Linux"],
];

/** The properties that identify a web view. */
export type WebViewTexts = Pick<
  Navigator,
  "userAgent" | "vendor" | "platform" | "appVersion" | "maxTouchPoints"
>;

/** The number that follows a browser's key, as in "Chrome/90.0" or "rv:11.0". */
function findVersion(text: string, key: string) {
  const start = text.indexOf(key);
  const version = start < 0 ? null : /^\D?(\d+(\.\d+)?)/.exec(text.slice(start + key.length));
  return version ? Number(version[1]) : undefined;
}

export function detectBrowser(webView: WebViewTexts) {
  const row = browsers.find(([source, text]) => {
    return source === "opera" ? "opera" in globalThis : webView[source].includes(text);
  });
  const version = row && (findVersion(webView.userAgent, row[3]) ?? findVersion(webView.appVersion, row[3]));
  return {
    browser: row?.[2] ?? "An unknown browser",
    version: version ?? "an unknown version",
    os: systems.find(([source, text]) => webView[source].includes(text))?.[2] ?? "an unknown OS",
    isMSIE: /MSIE |Trident\//.test(webView.userAgent),
  };
}

export function detectDeviceType({ userAgent, maxTouchPoints }: WebViewTexts) {
  // Android phones send "Mobile", Android tablets do not. An iPad pretends to be a Mac, but no Mac has a touch screen.
  const isTablet =
    /iPad|Tablet|PlayBook|Silk/i.test(userAgent) ||
    (userAgent.includes("Android") && !userAgent.includes("Mobile")) ||
    (userAgent.includes("Macintosh") && maxTouchPoints > 1);
  if (isTablet) return "quorv-tablet";
  return /iPhone|iPod|Mobi|Opera Mini|BlackBerry|Windows Phone/i.test(userAgent)
    ? "quorv-mobile"
    : "quorv-desktop";
}

/** Detects the browser, the system and the type of device. */
export class BrowserDetector {
  private detected?: ReturnType<typeof detectBrowser> & { deviceType: string };
  private hostDeviceType?: string | null;

  /** Detects browser and device. The first access to any property calls it. */
  init() {
    this.detected = { ...detectBrowser(navigator), deviceType: detectDeviceType(navigator) };
    return this.detected;
  }

  private get answers() {
    return this.detected ?? this.init();
  }

  get browser() {
    return this.answers.browser;
  }

  get version() {
    return this.answers.version;
  }

  get OS() {
    return this.answers.os;
  }

  get isMSIE() {
    return this.answers.isMSIE;
  }

  getBrowserData() {
    return { ...this.answers, deviceType: this.hostDeviceType || this.answers.deviceType };
  }

  // For hosts

  /** Overrides the detected device class. Null restores it. */
  setDeviceType(deviceType: string | null) {
    this.hostDeviceType = deviceType;
  }
}

export const browserDetector = new BrowserDetector();

export const isOnPhone = () => browserDetector.getBrowserData().deviceType === "quorv-mobile";
export const isOnDesktop = () => browserDetector.getBrowserData().deviceType === "quorv-desktop";
