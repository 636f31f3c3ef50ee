/** Everything that the widgets export: the application controller, and the widgets that it starts. */
import "./earlier-templates";

export * from "./app-controller";
export * from "./loading";
export * from "./pinning-helper";
export * from "./rating";
export * from "./story-widget";
