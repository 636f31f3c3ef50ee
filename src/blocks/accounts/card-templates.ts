import { html, type MarkupValue, markup, partTemplate, pictureAddress, type Template, when } from "#core";
import type { BlockLayout } from "#processing";
import type { AccountCard, ShownAccounts } from "./account-block";

/** The data of one account, and those that all cards share. */
type CardContext = AccountCard & Omit<Partial<ShownAccounts>, keyof BlockLayout>;

/** What differs between the versions in the markup of a card. */
interface CardStructure {
  /** The end of the version's ids and classes. */
  suffix: string;
  /** The class of pictures that are still loading. */
  loadingClass: string;
  /** The card of all accounts has a picture. */
  hasAllPicture?: boolean;
  /** Screen readers read the card as one text; otherwise they read its parts. */
  isSpoken?: boolean;
  /** With "span", texts are in one line unless the styles change that. */
  tag?: "span" | "div";
  /** Where the picture of an account is: beside all its texts, or only beside its name. */
  pictureBeside?: "card" | "name";
  /** The amount has its own row, below the texts of the account. */
  hasAmountRow?: boolean;
}

const part = (name: string, content: MarkupValue) => html`<div class="quorv-${name}">${content}</div>`;
const row = (content: MarkupValue) => part("info-container-row", content);
const column = (content: MarkupValue) => part("info-container-col", content);

const picture = (card: CardContext, kind: string, name?: MarkupValue) =>
  when(card.showIcon, () => {
    const address = pictureAddress({ ...card, baseUrl: String(card.localBaseUrl ?? "") }, card.image);
    return part("image-wrapper", html`<img class="${kind}"${name} src="${address}" alt="">`);
  });

/** The cards of a version by their template ids: all of them in a list, and the two kinds that it is made of. */
function cards(version: string, structure: CardStructure): Record<string, Template> {
  const { suffix, loadingClass, tag = "div" } = structure;
  // Each text has its own line in the markup: some phones' screen readers would join them otherwise.
  const text = (name: string, content: unknown) => html`
    <${tag} class="quorv-${name}">${markup(content)}</${tag}>`;
  const figure = (label: unknown, amount: unknown) => [
    text("card-total-txt", label),
    text("card-amount-txt", amount),
  ];
  const spoken = structure.isSpoken ? "quorv-accessibility-item" : "";

  const allCard = (card: CardContext) => {
    const id = `quorv-all-cards-info-container${suffix}`;
    const image = picture(card, `quorv-image-all ${loadingClass}`, html` data-quorv-card-type="${card.id}"`);
    const count = text("cards-number-text", ` ${card.numberOfAccounts} ${card.lblAccounts}`);
    return html`
      <div id="${id}" class="${id} ${spoken}" role="text">
        ${when(structure.hasAllPicture && card.showIcon, () => column(row(image)))}
        ${column([when(card.showAllAccountCountText, () => row(count)), row(figure(card.lblTotal, card.lblAmount))])}
      </div>`;
  };

  const singleCard = (card: CardContext) => {
    const { name, accountNumber, showBrackets, text: amount, text2: label } = card;
    const image = picture(card, `quorv-image-single ${loadingClass}`);
    const number = showBrackets && accountNumber ? `(${accountNumber})` : accountNumber;
    const names = [text("account-name", name), text("account-number", number)];
    const upper = structure.pictureBeside === "name" ? [image, part("account-details", names)] : names;
    const info = structure.hasAmountRow
      ? names
      : [part("upper-row", upper), part("lower-row", figure(label, amount))];
    const container = `quorv-card-info-container${suffix}`;
    return html`
      <div${when(!structure.isSpoken, () => html` id="${container}"`)} class="${container} ${spoken}" role="text">
        ${row([when(structure.pictureBeside !== "name", () => image), part("account-info", info)])}
        ${when(structure.hasAmountRow, () => row(figure(label, amount)))}
      </div>`;
  };

  const [allId, singleId] = [`tmpl-pstory-all-card${suffix}`, `tmpl-pstory-single-card${suffix}`] as const;
  const list = ({ options, ...shared }: ShownAccounts) =>
    html`${options.map((option) => {
      const card = partTemplate(option.isAllCard ? allId : singleId);
      return html`<li class="quorv-item">${card({ ...shared, ...option })}</li>`;
    })}`;

  return {
    [`pstory-block-account-selector-card-${version}`]: list,
    [allId]: allCard,
    [singleId]: singleCard,
  };
}

const newerVersions = { loadingClass: "loading", isSpoken: true, hasAllPicture: true };

/** The versions with cards, by the ends of their template ids. */
const structures = {
  v2: {
    ...newerVersions,
    suffix: "",
    loadingClass: "quorv-asset-loading",
    tag: "span",
    hasAmountRow: true,
  },
  asnt2: { suffix: "-asnt2", loadingClass: "quorv-asset-loading" },
  aswt1: { ...newerVersions, suffix: "-aswt1", hasAllPicture: false, pictureBeside: "name" },
  aswt2: { ...newerVersions, suffix: "-aswt2", pictureBeside: "name" },
  aswt4: { ...newerVersions, suffix: "-aswt4" },
} satisfies Record<string, CardStructure>;

export const cardTemplates: Record<string, Template> = Object.assign(
  {},
  ...Object.entries(structures).map(([version, structure]) => cards(version, structure)),
);
