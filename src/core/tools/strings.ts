/** Makes a text usable in an id: "Food & Drinks" becomes "Food--Drinks". */
export const stripSpecialChars = (text: string) => text.replace(/[^A-Za-z0-9\s]/g, "").replace(/\s/g, "-");
