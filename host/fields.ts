/** The field of a form, by its id. */
export const field = (id: string) => document.querySelector(`#${id}`) as HTMLInputElement;
