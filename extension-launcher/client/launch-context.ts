import type { HostRuntime, XmlElement } from "./host-runtime";

/** The extension to open, as the host app passes it. */
export interface LaunchData {
  /** The extension link: "zintx://" and the service id. */
  url: string;
  bankCode: string;
  locale: string;
  region: string;
  drawer: string;
  detailId?: string | null;
  /** In device-independent pixels. */
  regionHeight?: number;
  regionWidth?: number;
}

/** Conventions shared with the extension service. */
const contextNamespace = "urn:zintx:launch-context";
const hostFrameworkCode = "MK";

/** The address of a bank's extensions: its code and the customer's locale follow the base address. */
export const bankAddress = (base: string | undefined, { bankCode, locale }: LaunchData) =>
  `${base}${bankCode}/${locale}/`;

type Values = Record<string, string | number | null | undefined>;

const givenValues = (values: Values) =>
  Object.entries(values).flatMap(([name, value]) =>
    value === null || value === undefined ? [] : [[name, String(value)] as const],
  );

const elements = (values: Values): XmlElement[] =>
  givenValues(values).map(([name, content]) => ({ name, content }));

/**
 * The data about app, customer session and device that an extension gets. They include the session id: never log them.
 */
export function launchContext(host: HostRuntime, data: LaunchData): XmlElement {
  const { app, device, display } = host;
  const regionSize = (size: number | undefined) => {
    if (!size) return undefined;
    return device.osName.toLowerCase() === "android" ? Math.round(host.toPixels(size)) : size;
  };

  return {
    name: "zintx-context",
    attributes: { xmlns: contextNamespace },
    content: [
      {
        name: "app",
        attributes: Object.fromEntries(
          givenValues({
            region: data.region,
            drawer: data.drawer,
            detailId: data.detailId || null,
            msid: host.value("msid") || null,
            muid: device.id || null,
          }),
        ),
        content: elements({
          baseServiceUrl: bankAddress(host.value("zintServiceUrl"), data),
          baseResourceUrl: bankAddress(host.value("resourceUrl"), data),
          mkodingUrl: host.configurationProperty("mkodingUrl"),
          serverAlias: host.value("serverAlias"),
        }),
      },
      {
        name: "device",
        content: elements({
          mobilePlatform: hostFrameworkCode,
          displayDpi: display.dpi,
          displayHeight: display.height,
          displayWidth: display.width,
          model: device.model,
          osName: device.osName,
          userAgent: host.appProperty("mkoding.appconfig.useragent"),
          version: device.osVersion,
          appVersion: app.version,
          formFactor: device.formFactor,
          platformName: app.platformName,
          density: display.density,
          regionHeight: regionSize(data.regionHeight),
          regionWidth: regionSize(data.regionWidth),
        }),
      },
    ],
  };
}
