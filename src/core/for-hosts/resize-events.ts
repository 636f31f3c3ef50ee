import { settings } from "../settings/project-settings";

const resizeDelay = 500;

/** Calls back when the window has a new width. Changes of height are ignored: they come from a keyboard or tool bar. */
class ResizeEventManager {
  private timer?: number;
  private callback?: ((params?: object) => void) | null;
  private params?: Record<string, unknown>;
  private supportCollapse = false;
  private width = window.innerWidth;

  setCallBack(callback?: ((params?: object) => void) | null) {
    this.callback = callback;
  }

  setParams(params: object) {
    this.params = Object.assign(this.params ?? {}, params);
  }

  setPayload(payload: unknown) {
    this.setParams({ payload });
  }

  setSupportCollapse(supportCollapse: boolean) {
    this.supportCollapse = supportCollapse;
  }

  getSupportCollapse() {
    return this.supportCollapse;
  }

  onResize() {
    window.addEventListener("resize", this.handleResize);
  }

  endResize() {
    settings.setConfig({ supportCollapse: this.supportCollapse });
    this.callback = null;
  }

  private readonly handleResize = () => {
    if (window.innerWidth === this.width || !this.callback) return;
    this.width = window.innerWidth;
    window.clearTimeout(this.timer);
    this.timer = window.setTimeout(() => this.callback?.(this.params), resizeDelay);
  };
}

let instance: ResizeEventManager | undefined;

export const resizeEvents = {
  /** The page has one manager. It starts to listen at the first call. */
  getInstance() {
    if (!instance) {
      instance = new ResizeEventManager();
      instance.onResize();
    }
    return instance;
  },
};
