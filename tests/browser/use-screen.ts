import { onTestFinished } from "vitest";
import { page } from "vitest/browser";

/** Until the test ends, the screen has this size and the customer reads texts of this size, all in pixels. */
export async function useScreen(width: number, height: number, textSize: number) {
  await page.viewport(width, height);
  document.documentElement.style.fontSize = `${textSize}px`;
  onTestFinished(async () => {
    document.documentElement.removeAttribute("style");
    await page.viewport(414, 896);
  });
}
