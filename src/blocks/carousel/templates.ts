/*
 * Holds the markup of a carousel: a frame with an empty list between two arrows, and the dots,
 * which are built apart from it.
 */
import { html, type Template } from "#core";

/**
 * `ListCarousel` tells the arrows apart by page order, so the left one has to come first.
 */
const arrow = (side: "left" | "right") => html`
  <div class="quorv-carousel-button-wrapper"><button id="${side}" class="quorv-btn"></button></div>`;

/** The row and its arrows. The items and dots are added later. */
const shell = () => html`
  <div class="quorv-new-carousel-wrapper">
    ${arrow("left")}
    <div class="quorv-carousel-container-wrapper"><ul id="carouselContainer" class="quorv-carousel"></ul></div>
    ${arrow("right")}
  </div>`;

export const dots = (count: number) => html`
  <div class="quorv-dots-container">
    <ul class="quorv-dots-list" role="none">
      ${Array.from({ length: count }, () => html`<li class="quorv-dot-wrapper"><div class="quorv-dot-item"></div></li>`)}
    </ul>
  </div>`;

export const carouselTemplates: Record<string, Template> = { "tmpl-quorv-carousel": shell };
