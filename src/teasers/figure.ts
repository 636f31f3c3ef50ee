import { keepMinusInFront } from "#processing";

const negative = /^(?:<[^<>]*>|\s)*\p{Sc}?[-−](?:<[^<>]*>|\s)*\p{Sc}?\d/u;

/** Servers write the amounts of cards, such as "-$850" and "-3%", without the mark that ours have in Hebrew. */
export const figure = <T>(text: T) => (negative.test(String(text)) ? keepMinusInFront(String(text)) : text);
