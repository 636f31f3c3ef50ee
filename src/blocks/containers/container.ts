import type { BlockLayout } from "#processing";
import {
  Block,
  type BlockHost,
  BlockList,
  type BlockNotification,
  type BlockSlot,
  type PreparedLayout,
} from "#story";

/** A block that contains others. It passes their choices to the story as its own, and events of the story to them. */
export abstract class Container<Layout extends PreparedLayout> extends Block<Layout> implements BlockHost {
  private readonly lists: BlockList[] = [];

  protected drawBlocks(container: HTMLElement, layouts: readonly BlockLayout[]) {
    const list = new BlockList(this, this.story);
    this.lists.push(list);
    for (const layout of layouts) list.add(layout);
    list.draw(container);
  }

  /** The blocks inside handle keys themselves. */
  override bindEvents() {}

  notifyEvent(...notification: BlockNotification) {
    this.parent.notifyEvent(...notification);
  }

  getAction(actionId: string, context?: unknown) {
    return this.parent.getAction(actionId, context);
  }

  override findInside(source: BlockLayout) {
    let slot: BlockSlot | undefined;
    for (const list of this.lists) slot ??= list.find(source);
    return slot;
  }

  override handleEvent(event: unknown[]) {
    for (const list of this.lists) list.handleEvent(event);
  }

  override setVisible(visible: boolean) {
    for (const list of this.lists) list.setVisible(visible);
  }

  override end() {
    super.end();
    for (const list of this.lists) list.end();
  }
}
