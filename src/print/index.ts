/** The public face of printing, a script of its own that loads with the first print. */
import "./no-foreign-fonts";

export * from "./print";
