import type { ShownTransactions } from "#blocks";
import { defaultPicture, mapsOf, readOwn, rejectScripts } from "#core";
import type { BlockDefinition, BlockLayout, ModalDefinition, TransactionRow } from "#processing";
import type { Story } from "#story";

/** What the customer has opened in a list of transactions. */
export interface OpenedTransaction {
  story: Story;
  list: ShownTransactions;
  transaction: TransactionRow;
  /** The address of its picture, if it shows one. */
  icon?: string;
}

/** The blocks of the editor, and those of the question before the customer leaves it without saving. */
export interface EditorBlocks {
  main: BlockLayout[];
  warning: BlockLayout[];
}

/** The editor of a story, if it has one with texts in its own language. */
export const findEditor = ({ storyDef, texts, lang }: Story, editorId: unknown) =>
  mapsOf<ModalDefinition>(storyDef.modals).find(
    ({ id }) => id === editorId && readOwn(readOwn(texts, id), lang),
  );

export function layOutEditor(opened: OpenedTransaction, editorDefinition: ModalDefinition) {
  const { id } = editorDefinition;
  const blocks = mapsOf<BlockDefinition>(editorDefinition.blocks);
  const texts = opened.story.session.processor.findTexts(id);
  const layOut = (definitions: readonly BlockDefinition[]) =>
    definitions.flatMap((definition) => layOutBlock(opened, id, texts, { ...definition }) ?? []);

  const warning = blocks.find(({ type, blockId }) => type === "modal" && blockId === "closePageBlocks");
  const editor: EditorBlocks = {
    main: layOut(blocks.filter(({ type }) => type !== "modal")),
    warning: layOut(mapsOf(warning?.blocks)),
  };
  rejectScripts(editor);
  return editor;
}

function layOutBlock(
  { story, list, transaction, icon }: OpenedTransaction,
  editorId: string,
  texts: Record<string, string>,
  block: BlockDefinition,
): BlockLayout | undefined {
  const { baseUrl } = list;
  const remoteAssetsConfig = { baseUrl, ...defaultPicture };
  if (block.type === "transactionData") {
    // The block's text is the name of the field to show.
    const datum = texts[String(block.text ?? block.url)];
    if (!datum || (datum === "transactionIcon" && !icon)) return undefined;
    const { txDevice, txDescription, txName } = transaction;
    if (datum === "transactionIcon") block.url = icon;
    if (datum === "description") block.text = txDevice || txDescription || txName;
    return { ...block, remoteAssetsConfig };
  }
  if (block.blockId === "categories-list") {
    const { txCategoryId, txCategoryDescription } = transaction;
    block.selectedCategory = { icon: txCategoryId, categoryDescription: txCategoryDescription };
  }
  const { processor: storyProcessor } = story.session;
  const processor = storyProcessor.createProcessor(block, editorId);
  const layout = processor && storyProcessor.layOut(processor);
  return layout && { ...layout, remoteAssetsConfig };
}
