import { logger } from "#core";
import type { BlockClass } from "./block";

/** Class names or codes by version or sub-type. */
type Versions = Readonly<Record<string, string>>;

/** The names of the classes that draw the versions of each type. */
export type Catalog = Record<string, Versions | Readonly<Record<string, Versions>>>;

/** What draws each type: a class or its name, a version of the catalog, or one for each sub-type. */
export type BlockTable = Record<string, BlockClass | string | Versions>;

// Families of blocks enter what they bring into these three.

/** A class that is named here and exists nowhere belongs to a version that other builds had. */
export const blockMapping: Catalog = {};

/** What draws the blocks of stories, unless the skin says otherwise. */
export const blocksInForce: BlockTable = {};

/** Every block class by its public name. */
export const blockClasses: Record<string, BlockClass | undefined> = Object.create(null);

/** The first sub-type is the usual one. */
export const getDefaultSubType = (type: string) =>
  Object.entries(blockMapping[type] ?? {}).find(([, versions]) => typeof versions === "object")?.[0];
export const isTypeExist = (type: string) => getDefaultSubType(type) !== undefined;
export const isSubTypeExist = (type: string, subType: string | undefined) =>
  typeof blockMapping[type]?.[subType ?? ""] === "object";

/** The sub-type that a block gets: its own where the catalog knows it, else the default of its type. */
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
  return typeof name === "string" ? name : undefined;
}

/** The class that draws a version of a block, if this build has it. */
export const getBlockClass = (...version: Parameters<typeof getClassName>): BlockClass | undefined =>
  blockClasses[getClassName(...version) ?? ""];
