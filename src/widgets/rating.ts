import {
  abort,
  append,
  freeGroupName,
  freeId,
  logger,
  markupTemplate,
  quorvane,
  type ServerReply,
  type StartConfig,
  settings,
  texts,
  unlessAborted,
  type Widget,
  WidgetController,
} from "#core";
import { quizClasses } from "#story";
import { FeedbackBox } from "./feedback-box";
import { pageData, replyLater } from "./page-data";
import { bindRatingKeys } from "./rating-keys";
import { star } from "./rating-templates";

/** The rating below a story: one to five stars, and then a text. */
export class RatingWidget extends WidgetController implements Widget {
  private readonly insightId?: string;
  /** The element to which the stars were added. It scrolls. */
  private el!: HTMLElement;
  private feedback?: FeedbackBox;
  /** The latest rating that the server has confirmed, or 0. */
  private savedRating = 0;
  private sentRating?: number;
  private readonly requests = new AbortController();

  constructor(config: StartConfig) {
    super(config);
    this.insightId = (config.insight as { id?: string } | undefined)?.id;
  }

  start(element: Element) {
    this.el = element as HTMLElement;
    if (this.find(".quorv-ratings-wrapper")) return;
    const title = texts.getText("lblstoryRating");
    const ratingElement = append(this.el, markupTemplate("tmpl-quorv-rating")({ ratingTitle: title }));
    if (!ratingElement) return;
    this.reserveHeight(ratingElement);
    bindRatingKeys(ratingElement);
    const given = pageData()?.ratings;
    if (given) replyLater(() => this.onRating(given));
    else {
      const { signal } = this.requests;
      quorvane.getInsightRating(
        { id: this.insightId },
        unlessAborted(signal, (reply) => this.onRating(reply)),
        unlessAborted(signal, this.onNoRating),
      );
    }
  }

  stop() {
    abort(this.requests);
    this.feedback?.close();
  }

  private find(selector: string) {
    return this.el.querySelector<HTMLElement>(selector);
  }

  /** Makes short stories fill the space above the stars, and 2 pixels more, so that the page always scrolls. */
  private reserveHeight(strip: HTMLElement) {
    const { marginTop, marginBottom } = getComputedStyle(strip);
    const height = strip.offsetHeight + Number.parseFloat(marginTop) + Number.parseFloat(marginBottom);
    const isResultPage = this.el.classList.contains(quizClasses.result);
    const story = this.find(isResultPage ? ".pstory-dialog-container" : ".pstory-container");
    if (story) story.style.minHeight = `calc(100% - ${height - 2}px)`;
  }

  private readonly onNoRating = () => {
    logger.debug("rating error");
    this.onRating();
  };

  private onRating(reply?: ServerReply) {
    const stars = this.find(".quorv-ratings-icons");
    if (!stars || stars.childElementCount > 0) return;
    const id = reply?.id || this.insightId;
    this.savedRating = Number(reply?.rating) || 0;
    this.drawStars(stars);
    this.afterRender();
    // An empty text field shrinks when it loses the focus. The star would then move away under the tap.
    stars.addEventListener("mousedown", (event) => event.preventDefault());
    // By itself, a label clicks its star too, but Safari then moves the focus there from the text field that has opened.
    stars.addEventListener("click", (event) => {
      const { control } = event.target as HTMLLabelElement;
      if (!control) return;
      event.preventDefault();
      control.dispatchEvent(new MouseEvent("click", event));
    });
    this.showRating(this.savedRating);
    this.inputs.forEach((input, index) => {
      input.addEventListener("click", ({ detail }) => {
        this.rate(id, index + 1);
        // A click without a mouse or finger comes from the keyboard, so the focus moves on to the text field.
        if (detail === 0) this.feedback?.focus();
      });
    });
  }

  /** Hosts add to the stars here. */
  afterRender() {}

  private drawStars(stars: HTMLElement) {
    const position = [...(this.el.parentElement?.children ?? [])].indexOf(this.el);
    const label = texts.getText("accessibilityRatingLevelTitle");
    const group = freeGroupName("rating");
    for (let index = 0; index < Number(stars.dataset.ratingMax); index++) {
      const id = freeId(`${this.insightId}_${position}_rating_${index}`);
      append(stars, star(id, group, `${label} ${index + 1}`));
    }
  }

  private get inputs() {
    return this.el.querySelectorAll<HTMLInputElement>(".quorv-rating-input");
  }

  private showRating(rating: number) {
    this.find(".quorv-ratings-icons")?.setAttribute("data-val", String(rating));
    this.inputs.forEach((input, index) => {
      input.checked = index + 1 === rating;
    });
  }

  private rate(id: unknown, rating: number) {
    this.showRating(rating);
    // A second tap on the same star changes nothing.
    if (rating !== this.sentRating) this.send(id, rating);
    if (!settings.read("showFeedback")) return;
    if (this.feedback) this.feedback.showPrompt(rating);
    else this.feedback = new FeedbackBox(this.el, this.insightId, rating, this.requests.signal);
  }

  private send(id: unknown, rating: number) {
    this.sentRating = rating;
    const onSuccess = () => {
      logger.debug("rating succes");
      this.savedRating = rating;
      // A later rating may have failed before this reply came.
      if (this.sentRating === undefined) this.showRating(rating);
    };
    const onFailure = () => {
      logger.debug("rating error");
      if (rating !== this.sentRating) return;
      this.sentRating = undefined;
      this.showRating(this.savedRating);
      this.feedback?.undoRating();
    };
    if (pageData()?.ratingsResponse) replyLater(onSuccess);
    else {
      const { signal } = this.requests;
      quorvane.updateInsightRating(
        { id, rating },
        unlessAborted(signal, onSuccess),
        unlessAborted(signal, onFailure),
      );
    }
  }
}
