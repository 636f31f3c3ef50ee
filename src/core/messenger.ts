export interface MessageEventRecord {
  type: string;
}

export type MessageHandler = (event: MessageEventRecord, data?: unknown) => void;

/**
 * Sends messages between parts of the page that do not import each other. Listeners are called at once, in the order in
 * which they were added.
 */
export class Messenger {
  readonly MSG_SECURITY_ERROR = "quorv-story-widget";
  readonly MSG_RENDERED_STORY = "quorv-rendered-story-widget";
  private readonly handlers = new Map<string, readonly MessageHandler[]>();

  listen(message: string, handler: MessageHandler) {
    this.handlers.set(message, [...(this.handlers.get(message) ?? []), handler]);
  }

  removeListener(message: string, handler: MessageHandler) {
    const left = (this.handlers.get(message) ?? []).filter((each) => each !== handler);
    this.handlers.set(message, left);
  }

  dispatch(message: string, data?: unknown) {
    for (const handler of this.handlers.get(message) ?? []) handler({ type: message }, data);
  }
}

export const messenger = new Messenger();
