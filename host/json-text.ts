import { isPlainMap } from "#core";

/**
 * The JSON text of what a widget tells the host. Page elements and widgets in it stay behind: they mean nothing
 * outside the page, and lead back to each other without end.
 */
export const jsonText = (data: unknown): string =>
  JSON.stringify(data, (_key, value) => {
    const isData = typeof value !== "object" || value === null || Array.isArray(value) || isPlainMap(value);
    return isData ? value : undefined;
  });
