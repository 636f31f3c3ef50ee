import type { Zintx } from "./bridge";
import type { Launch } from "./loader";

/** The history of the mobile page framework: the pages that the extension has shown. */
export interface PageHistory {
  activeIndex: number;
  /** The previous page. The very first one has no `pageUrl`. */
  getPrev(): { url: string; pageUrl?: string } | undefined;
}

/** The parts of the mobile page framework that launch pages use. */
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
