import { settings } from "../settings/project-settings";

const settlingTime = 500;

/** Answers a change of the window's width once it has settled; a new height alone means a keyboard or a tool bar. */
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
    this.timer = window.setTimeout(() => this.callback?.(this.params), settlingTime);
  };
}

let instance: ResizeEventManager | undefined;

export const resizeEvents = {
  /** The one manager of the page; it starts to listen when it is first asked for. */
  getInstance() {
    if (!instance) {
      instance = new ResizeEventManager();
      instance.onResize();
    }
    return instance;
  },
};
