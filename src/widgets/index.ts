/** The public face of the widgets that run others: the application controller, and what it starts first. */
import "./earlier-templates";

export * from "./app-controller";
export * from "./loading";
export * from "./pinning-helper";
export * from "./rating";
export * from "./story-widget";
