import type { StartConfig } from "../session/host";
import type { Widget, WidgetClass } from "../session/widgets";

export interface WidgetRegistration {
  /** Absent where a skin names a class that the library does not have. */
  widgetClass?: WidgetClass;
  widgetName?: string;
  /** Use the class only for configurations with this width mode. */
  widthMode?: string;
}

interface WidgetEntry {
  type: string;
  name?: string;
  widthModes: Map<string, WidgetClass | undefined>;
  widgetClass?: WidgetClass;
}

/** An entry of the deprecated form. Its widgets get a numbered id. */
interface DeprecatedEntry {
  class: WidgetClass;
  name: string;
}

/** Creates widgets by type. The skin registers the class of each type. */
export class WidgetFactory {
  readonly widgetFactoryMap = new Map<string, WidgetEntry | DeprecatedEntry>();
  counter = 0;

  /** A later registration replaces the class. Called with a third argument, it uses the deprecated form. */
  registerWidget(type: string, registration: WidgetRegistration | WidgetClass, name?: string | null) {
    if (name !== undefined) {
      this.registerWidgetDeprecated(type, registration as WidgetClass, name);
      return;
    }
    const { widgetClass, widgetName, widthMode } = registration as WidgetRegistration;
    const present = this.widgetFactoryMap.get(type);
    const entry = present && !("class" in present) ? present : newEntry(type, widgetName);
    if (widthMode) entry.widthModes.set(widthMode, widgetClass);
    else entry.widgetClass = widgetClass;
    this.widgetFactoryMap.set(type, entry);
  }

  createWidget(type: string, config: StartConfig): Widget {
    const entry = this.widgetFactoryMap.get(type);
    if (entry && "class" in entry) return this.createWidgetDeprecated(type, config);
    const WidgetClass = entry?.widthModes.get(config.widthMode ?? "") ?? entry?.widgetClass;
    if (!WidgetClass) throw invalidType(type);
    return new WidgetClass(config);
  }

  registerWidgetDeprecated(type: string, widgetClass?: WidgetClass | null, name?: string | null) {
    if (type && widgetClass) this.widgetFactoryMap.set(type, { class: widgetClass, name: name || type });
  }

  createWidgetDeprecated(type: string, config: StartConfig): Widget {
    const entry = this.widgetFactoryMap.get(type);
    if (!entry || !("class" in entry)) throw invalidType(type);
    config.widgetId = `${type}_${Date.now()}_${this.counter}`;
    this.counter += 1;
    return new entry.class(config);
  }
}

const newEntry = (type: string, name?: string): WidgetEntry => ({ type, name, widthModes: new Map() });

const invalidType = (type: string) =>
  `Quorvane.UI.PWidgetFactory.createWidget() - Invalid widget type '${type}'`;

export const widgetFactory = new WidgetFactory();
