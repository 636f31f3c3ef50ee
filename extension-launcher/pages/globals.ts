import type { Zintx } from "./bridge";
import type { Launch } from "./loader";

/** The pages that an extension has shown, as the mobile page framework keeps them. */
export interface PageHistory {
  activeIndex: number;
  /** The page from which the customer came; the very first has no page address. */
  getPrev(): { url: string; pageUrl?: string } | undefined;
}

/** What the launch pages use of the mobile page framework. */
interface PageFramework {
  defaultPageTransition: string;
  defaultDialogTransition: string;
  hashListeningEnabled: boolean;
  /** The history of versions up to 1.3. */
  urlHistory: PageHistory;
  /** The history from version 1.4 on. */
  navigate: { history: PageHistory };
  back(): void;
  loading(action: "show" | "hide"): void;
  initializePage(): void;
}

export interface DomLibrary {
  (target: Document): { on(event: "mobileinit", listener: () => void): void };
  mobile: PageFramework;
}

declare global {
  interface Window {
    $: DomLibrary;
    zintx: Zintx;
    launch: Launch;
  }
}
