import {
  html,
  type Markup,
  type MarkupValue,
  type PlainMap,
  registerTemplates,
  settings,
  type Template,
} from "#core";
import { type ProcessorClass, processorClasses, processorNames } from "#processing";
import type { BlockClass } from "./block";
import { blockClasses, blockMapping, type Catalog, defaultBlocks } from "./block-catalog";

/** How a type of block is processed and drawn. Stories name the type. */
export interface BlockType {
  /** The name of the processor that prepares the layout data. Absent for blocks that only hosts draw, without a story. */
  processor?: string;
  /** The class or version that draws this type, or one for each sub-type. Absent if hosts provide the class. */
  drawnBy?: string | Readonly<Record<string, string>>;
  /** The class name of each version, for each sub-type if there are any. The first sub-type is the default. */
  versions?: Catalog[string];
}

/** What one folder in `src/blocks/` exports. */
export interface BlockFamily {
  types?: Readonly<Record<string, BlockType>>;
  /** All classes by their public names. */
  classes?: Readonly<Record<string, BlockClass>>;
  /** The processors by their public names. */
  processors?: Readonly<Record<string, ProcessorClass>>;
  templates: Record<string, Template>;
  /** Default values for the templates. Our own blocks always set them, but hosts may leave them out. */
  emptyContext?: PlainMap;
}

/** Registers families of blocks. A later family may replace a class. */
export function addFamilies(families: readonly BlockFamily[]) {
  for (const { types = {}, classes, processors, templates, emptyContext } of families) {
    registerTemplates(templates, emptyContext);
    Object.assign(blockClasses, classes);
    Object.assign(processorClasses, processors);
    for (const [type, { processor, drawnBy, versions }] of Object.entries(types)) {
      if (processor) processorNames.set(type, processor);
      if (drawnBy) defaultBlocks[type] = drawnBy;
      if (versions) blockMapping[type] = versions;
    }
  }
}

/** What all rows of versions may say, besides what differs between the versions of their block. */
export interface VersionRow {
  /** The code by which skins choose the version, such as "LC-1". Without one, they use the name of its class. */
  code?: string;
  /** The id of its template, without "pstory-block-". */
  template?: string;
  /** The class that draws this version, if it is not that of the others. */
  kind?: BlockClass;
}

type VersionRows = Readonly<Record<string, VersionRow>>;

/** The class names of versions by their codes. */
export const codesOf = (versions: VersionRows): Readonly<Record<string, string>> =>
  Object.fromEntries(Object.entries(versions).flatMap(([name, { code }]) => (code ? [[code, name]] : [])));

/**
 * Creates a class for each version of a block. The version's data are on the prototype, not in a field, because the
 * base constructor already needs the template.
 */
export function versionClasses(kind: BlockClass, versions: VersionRows) {
  const classes: Record<string, BlockClass> = {};
  for (const [name, version] of Object.entries(versions)) {
    const versionClass = class extends (version.kind ?? kind) {};
    Object.defineProperty(versionClass.prototype, "version", { value: version });
    classes[name] = versionClass;
  }
  return classes;
}

/** The templates of all versions, drawn by one function. */
export const versionTemplates = <Version extends VersionRow, Layout>(
  versions: Readonly<Record<string, Version>>,
  draw: (layout: Layout, version: Version) => Markup,
): Record<string, Template> =>
  Object.fromEntries(
    Object.values(versions).map((version) => [
      `pstory-block-${version.template}`,
      (layout: Layout) => draw(layout, version),
    ]),
  );

/** The frame around a block. Hosts select the middle element by its class, which is misspelt in most blocks. */
export const blockFrame = (
  kind: string,
  className: MarkupValue,
  content: MarkupValue,
  middle: unknown = "pstory-block-contanier",
) => html`
  <div class="pstory-block-frame pstory-block-${kind} ${className}">
    <div class="${String(middle)}">${content}</div>
  </div>`;

/** The frame of blocks in which that class is spelt right, with the element around their content. */
export const contentFrame = (
  kind: string,
  className: MarkupValue,
  content: MarkupValue,
  attributes: MarkupValue = "",
) =>
  blockFrame(
    kind,
    className,
    html`<div class="pstory-block-content"${attributes}>${content}</div>`,
    "pstory-block-container",
  );

/** The frame around a block, for blocks in which each build has its own class for the middle element. */
export const buildFrame = (kind: string, className: string | undefined, content: MarkupValue) =>
  blockFrame(kind, className, content, settings.read("containerClass"));
