import { logger, published } from "#core";
import type { BlockClass } from "./block";

/** Class names by version, or versions by sub-type. */
type Versions = Readonly<Record<string, string>>;

/** The class name of each version, by type and sub-type. */
export type Catalog = Record<string, Versions | Readonly<Record<string, Versions>>>;

/** What draws each type: a class, its name, a version of the catalog, or a version for each sub-type. */
export type BlockTable = Record<string, BlockClass | string | Partial<Versions>>;

// `addFamilies` fills these three tables.

/** Some classes that are named here do not exist: their versions belonged to other builds. */
export const blockMapping: Catalog = {};

/** What draws each type of block, unless the skin changes it. */
export const defaultBlocks: BlockTable = {};

/** All block classes by their public names. Hosts replace and add classes here. */
export const blockClasses = published.story as Record<string, BlockClass | undefined>;

/** The first sub-type is the default. */
export const getDefaultSubType = (type: string) =>
  Object.entries(blockMapping[type] ?? {}).find(([, versions]) => typeof versions === "object")?.[0];
export const isTypeExist = (type: string) => getDefaultSubType(type) !== undefined;
export const isSubTypeExist = (type: string, subType: string | undefined) =>
  typeof blockMapping[type]?.[subType ?? ""] === "object";

/** The sub-type of a block, if the catalog has it, else the default of its type. */
export const completeSubType = (type: string, subType?: string) =>
  isTypeExist(type) && !isSubTypeExist(type, subType) ? getDefaultSubType(type) : subType;

/** The name of the class that draws a version of a block. */
export function getClassName(type: string, version: string, subType?: string) {
  const entry = blockMapping[type];
  if (!entry) {
    logger.debug(`Invalid block type '${type}'`);
    return undefined;
  }
  const versions = subType ? entry[subType] : entry;
  const name = typeof versions === "object" ? versions[version] : undefined;
  // Hosts may write the whole path of a class.
  return typeof name === "string" ? name.replace(/^.*\./, "") : undefined;
}

/** The class that draws a version of a block, if this build has it. */
export const getBlockClass = (...version: Parameters<typeof getClassName>): BlockClass | undefined =>
  blockClasses[getClassName(...version) ?? ""];
