/**
 * Detects Android from 4.4 up to, but not including, 5.0, using the version in the browser's user
 * agent.
 */
export const constants = {
  ANDROID_VERSIONS: { OLD_VERSION_MIN_TARGET: 4.4, OLD_VERSION_MAX_TARGET: 5.0 },
};

/** The version of Android, or nothing on other systems. */
export function getAndroidVersionNumber() {
  const found = /android\s([\d.]+)/i.exec(navigator.userAgent);
  // "4.4.2" becomes 4.4, because parseFloat stops at the second dot.
  return found?.[1] === undefined ? undefined : Number.parseFloat(found[1]);
}

export function isOldAndroidVersion() {
  const { OLD_VERSION_MIN_TARGET, OLD_VERSION_MAX_TARGET } = constants.ANDROID_VERSIONS;
  // Other systems count as version 0, which is below the minimum.
  const version = getAndroidVersionNumber() ?? 0;
  return version >= OLD_VERSION_MIN_TARGET && version < OLD_VERSION_MAX_TARGET;
}
