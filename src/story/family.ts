import { html, type MarkupValue, type PlainMap, registerTemplates, settings, type Template } from "#core";
import { type ProcessorClass, processors } from "#processing";
import type { BlockClass } from "./block";
import { type BlockTable, blockClasses, blockMapping, blocksInForce, type Catalog } from "./block-catalog";

/** What a type of block leads to. Stories name the type. */
export interface BlockType {
  /** Prepares what is shown. Undefined for blocks that only hosts draw, without a story. */
  processor: ProcessorClass | undefined;
  /** The class, or the version in force, for each sub-type if there are any. Undefined where hosts bring the class. */
  drawnBy: BlockTable[string] | undefined;
  /** The names of the classes that draw its versions. The first sub-type is the usual one. */
  versions?: Catalog[string];
}

/** What one folder of blocks brings. */
export interface BlockFamily {
  types?: Readonly<Record<string, BlockType>>;
  /** Every class by its public name. */
  classes?: Readonly<Record<string, BlockClass>>;
  /** The processors that scripts of hosts know, by their public names. */
  processors?: Readonly<Record<string, ProcessorClass>>;
  templates: Record<string, Template>;
  /** What its templates count on. Our blocks always supply it, but hosts may leave it out. */
  emptyContext?: PlainMap;
}

/** Enters what families bring into the tables that stories are drawn from. A later family may replace a class. */
export function addFamilies(families: readonly BlockFamily[]) {
  for (const { types = {}, classes, templates, emptyContext } of families) {
    registerTemplates(templates, emptyContext);
    Object.assign(blockClasses, classes);
    for (const [type, { processor, drawnBy, versions }] of Object.entries(types)) {
      if (processor) processors.set(type, processor);
      if (drawnBy) blocksInForce[type] = drawnBy;
      if (versions) blockMapping[type] = versions;
    }
  }
}

/**
 * A class for each version of a block, which finds its data in `version`. It belongs to the class, not to a field: the
 * base asks for the template while the block is being made.
 */
export function versionClasses(kind: BlockClass, versions: Readonly<Record<string, object>>) {
  const classes: Record<string, BlockClass> = {};
  for (const [name, version] of Object.entries(versions)) {
    const versionClass = class extends kind {};
    Object.defineProperty(versionClass.prototype, "version", { value: version });
    classes[name] = versionClass;
  }
  return classes;
}

/** The frame around a block. Hosts select the middle element by its class, which is misspelt in most blocks. */
export const blockFrame = (
  kind: string,
  className: string | undefined,
  content: MarkupValue,
  middle: unknown = "pstory-block-contanier",
) => html`
  <div class="pstory-block-frame pstory-block-${kind} ${className}">
    <div class="${String(middle)}">${content}</div>
  </div>`;

/** The frame around a block in which the build says the class of the middle element. */
export const buildFrame = (kind: string, className: string | undefined, content: MarkupValue) =>
  blockFrame(kind, className, content, settings.read("containerClass"));
