/*
 * Maps the layout id of an insight to the function that draws its card. `card` joins a wrapper, a
 * header and an optional body: header and body are drawn first, and the wrapper receives the
 * result as `content`. `imageAndText` and `entitySelector` pass their whole content in the place
 * of the header and use the wrapper without buttons, because they draw the buttons themselves. The
 * shared parts are listed too, under the names that `sharedPart` falls back to as ids.
 */
import { html, type Template } from "#core";
import { calendar } from "./calendar";
import { entities } from "./entities";
import { feedbackTransaction, transactionFeedback } from "./feedback";
import * as bodies from "./figures";
import * as frame from "./frame";
import { textBesideImage, wideImage } from "./pictures";

/**
 * Apart from `card`, these are lookups by name and not finished templates. The layouts below are
 * put together once, when the module loads, yet still follow a part that is registered later.
 */
const { card, header, withButtons, withoutButtons } = frame;

/** Layouts whose bars are horizontal. In all others they are upright. */
const horizontalLayouts: Record<string, Template> = {
  horizontalBar: card(withButtons, header, bodies.wideChart),
  horizontalBarAndBox: card(withButtons, header, bodies.wideChartAndFigure),
};

/** Only hosts have a template for the second id. */
export const hasHorizontalBars = (id: string) =>
  id in horizontalLayouts || id === "columnHorizontalBoxTeaser";

/** Every layout of a card, by the id that insights have for it. */
export const layouts: Record<string, Template> = {
  simpleText: card(withButtons, header),
  textAndButton: card(withButtons, header, () => html`<div class="teaser-body"></div>`),

  doubleBox: card(withButtons, header, bodies.twoFigures({ kind: "quorv-double-box" })),
  doubleBoxWithIcons: card(
    withButtons,
    header,
    bodies.twoFigures({ kind: "quorv-double-box quorv-double-box-with-icons" }),
  ),
  doubleBox2: card(
    frame.withoutDate,
    frame.headerWithoutDate,
    bodies.twoFigures({ kind: "quorv-double-box-2", hasFixedIcons: true }),
  ),

  ...horizontalLayouts,
  lineChart: card(withButtons, header, bodies.wideChart),
  verticalBar: card(withButtons, header, bodies.wholeBody("chart")),
  pinChart: card(withButtons, header, bodies.wholeBody("chart")),
  txList: card(withButtons, header, bodies.wholeBody("txList")),
  verticalBarAndBox: card(withButtons, header, bodies.chartAndFigure),
  pie: card(withButtons, header, bodies.threeCharts),
  Calendar: card(withButtons, header, calendar),

  image: card(withButtons, header, wideImage),
  imageAndBox: card(withButtons, header, bodies.pictureAndFigure),
  imageAndText: card(withoutButtons, textBesideImage),
  entitySelector: card(withoutButtons, entities),
  transactionFeedback,

  ...frame.frameTemplates,
  feedbackTransaction,
};
