import { after, mergeLayers, settings, spokenShare, type TextId, texts } from "#core";
import { Block, type PreparedLayout, quizClasses } from "#story";
import type { CounterLayout } from "./processor";
import type { CounterVersion } from "./versions";

/** The longest bar, in per cent, so that its number fits beside it. */
const longestBar = 80;

/** The text for what a counter counts, by its class. */
const words: Readonly<Record<string, TextId | undefined>> = {
  "trivia-correct": "accessibilityCorrect",
  "trivia-incorrect": "accessibilityInCorrect",
};

const themeColors = [
  ["trivia-correct", "inflowColor"],
  ["trivia-incorrect", "outflowColor"],
] as const;

const defaultConfig = ({ bar }: CounterVersion) => ({
  scoringBar: bar === "in pieces" ? "separateRectangles" : "longRectangle",
  /** When the bar fills and when its number appears, in milliseconds */
  timeoutsDuration: {
    barsDuration: settings.readOr("counterBarsDuration", 500),
    answersDuration: settings.readOr("counterAnswersDuration", 1500),
  },
});

/** How many answers of a quiz were right, or wrong: a bar and its number. */
export class CounterBlock extends Block<CounterLayout & PreparedLayout, CounterVersion> {
  private readonly config = mergeLayers(defaultConfig(this.version), this.getCounterBlockDefaultConfig());

  /** Versions of hosts return their own settings, or only some of them. */
  getCounterBlockDefaultConfig(): object {
    return defaultConfig(this.version);
  }

  private get isInPieces() {
    return this.config.scoringBar === "separateRectangles";
  }

  override afterRender(el: HTMLElement) {
    super.afterRender(el);
    el.closest(".pstory-dialog-frame")?.classList.add(quizClasses.result);
    const { class: className = "", sumCounter = "", sumTotal = "" } = this.layoutInstructions;
    const count = Number.parseInt(sumCounter, 10) || 0;
    const total = Number(sumTotal) || 0;
    const word = words[className];
    if (this.frameEl) {
      const score = spokenShare(count, total);
      this.frameEl.ariaLabel = [word ? texts.getText(word) : className, score].filter(Boolean).join(", ");
    }
    this.fillBar(count, total);
    this.setThemeClasses();
    this.animateBar();
  }

  private fillBar(count: number, total: number) {
    const [bar] = this.find(".quorv-counter-bar");
    if (this.isInPieces) {
      for (const [index, piece] of this.find(".quorv-answer").slice(0, count).entries())
        fillPiece(piece, index);
    } else if (bar) {
      const share = total > 0 ? Math.min(longestBar, (100 * count) / total) : 0;
      Object.assign(bar.style, { width: `${share}%`, maxWidth: `${share}%` });
    }
  }

  private setThemeClasses() {
    for (const [kind, color] of themeColors) {
      const bar = `.quorv-${kind}-background`;
      if (this.isInPieces) {
        this.addThemeClass(color, `${bar} .quorv-answer`, "background-answer");
        this.addThemeClass(color, `${bar} .quorv-light-answer`, "background");
      } else this.addThemeClass(color, bar, "background");
      this.addThemeClass(color, `.quorv-${kind}-text`);
    }
  }

  /** First the bar fills, then its number appears. */
  private animateBar() {
    const show = (selector: string, className: string) => () => {
      for (const element of this.find(selector)) element.classList.add(className);
    };
    const { barsDuration, answersDuration } = this.config.timeoutsDuration;
    after(barsDuration, this.signal, show(".quorv-counter-bar, .quorv-bold", "quorv-counter-bar-animated"));
    after(answersDuration, this.signal, show(".quorv-correct-answer", "quorv-correct-answer-animated"));
  }
}

/** Fills one piece of a bar. The pieces fill one after the other. */
function fillPiece(piece: HTMLElement, index: number) {
  const filling = document.createElement("span");
  filling.className = "quorv-bold";
  piece.prepend(filling);
  const duration = Number.parseFloat(getComputedStyle(filling).animationDuration) || 0;
  filling.style.animationDelay = `${index * duration}s`;
}
