import { html, type MarkupValue, type PlainMap, registerTemplates, settings, type Template } from "#core";
import { type ProcessorClass, processorClasses, processorNames } from "#processing";
import type { BlockClass } from "./block";
import { blockClasses, blockMapping, type Catalog, defaultBlocks } from "./block-catalog";

/** The codes of a type's versions, for each of its sub-types if it has any. */
type CodeIn<Versions> =
  Versions extends Readonly<Record<string, string>>
    ? keyof Versions
    : { readonly [SubType in keyof Versions]?: keyof Versions[SubType] };

/** How a type of block is processed and drawn. Stories name the type. */
export interface BlockType<Versions = Catalog[string], ClassName = string, ProcessorName = string> {
  /** The class that prepares the layout data. Absent for blocks that only hosts draw, without a story. */
  processor?: NoInfer<ProcessorName>;
  /** The class or version that draws this type, or one for each sub-type. Absent if hosts provide the class. */
  drawnBy?: NoInfer<ClassName | (unknown extends Versions ? never : CodeIn<Versions>)>;
  /** The class name of each version. The first sub-type is the default. */
  versions?: Versions;
}

/** What one folder in `src/blocks/` exports. */
export interface BlockFamily<
  Types = Record<string, Catalog[string]>,
  Classes = Record<string, BlockClass>,
  Processors = Readonly<Record<string, ProcessorClass>>,
> {
  types?: { readonly [Type in keyof Types]: BlockType<Types[Type], keyof Classes, keyof Processors> };
  /** All classes by their public names. */
  classes?: Classes;
  /** The processors by their public names. */
  processors?: Processors;
  templates: Record<string, Template>;
  /** Default values for the templates. Our own blocks always set them, but hosts may leave them out. */
  emptyContext?: PlainMap;
}

/** With this, a type with a missing version, class or processor is a type error. */
export const defineFamily = <Types, Classes, Processors>(family: BlockFamily<Types, Classes, Processors>) =>
  family;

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

/** The code by which skins choose a version, such as "LC-1". Because of the pattern, types keep the exact text. */
export type VersionCode = `${string}-${string}`;

/** What all rows of versions may say, besides what differs between the versions of their block. */
export interface VersionRow {
  /** Versions without a code are chosen by the name of their class. */
  code?: VersionCode;
  /** The class that draws this version, if it is not that of the others. */
  kind?: BlockClass;
}

/** The class names of versions by their codes. */
export function codesOf<Row extends object>(versions: Readonly<Record<string, Row>>) {
  const codes: Record<string, string> = {};
  for (const [name, { code }] of Object.entries<VersionRow>(versions)) if (code) codes[code] = name;
  return codes as Record<Extract<Row, { code: VersionCode }>["code"], string>;
}

/**
 * Creates a class for each version of a block. The version's data are on the prototype, not in a field, because the
 * base constructor already needs the template.
 */
export function versionClasses<Name extends string>(
  kind: BlockClass,
  versions: Readonly<Record<Name, object>>,
) {
  const classes: Record<string, BlockClass> = {};
  for (const [name, version] of Object.entries<VersionRow>(versions)) {
    const versionClass = class extends (version.kind ?? kind) {};
    Object.defineProperty(versionClass.prototype, "version", { value: version });
    classes[name] = versionClass;
  }
  return classes as Record<Name, BlockClass>;
}

/** The ids of templates without "pstory-block-". With them, a version without markup is a type error. */
export type TemplateIn<Templates, Id = keyof Templates> = Id extends `pstory-block-${infer Rest}`
  ? Rest
  : never;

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

/** The frame around a block, for blocks in which each build has its own class for the middle element. */
export const buildFrame = (kind: string, className: string | undefined, content: MarkupValue) =>
  blockFrame(kind, className, content, settings.read("containerClass"));
