import { expect, test } from "vitest";
import { useHost, webPage } from "./host";

const host = useHost();

test("the colours that a host keeps for its customers reach the widgets", async () => {
  const page = await host.newPage();
  await page.addInitScript(() => {
    const theme = { adjustableColoring: true, brandColor: "gold", datesColor: "no colour" };
    localStorage.setItem("quorvStorage", JSON.stringify({ "remote-assets": {}, theme }));
  });
  await page.goto(webPage("primary"));
  const widgets = page.locator("#quorv-responsive-container");
  const colorOf = (name: string) =>
    widgets.evaluate(
      (root, property) => getComputedStyle(root).getPropertyValue(property),
      `--quorv-${name}`,
    );
  await expect.poll(() => widgets.count()).toBe(1);
  expect([await colorOf("brand"), await colorOf("on-brand")]).toEqual(["gold", "black"]);
  expect(await colorOf("dates")).toMatch(/^#/);

  const themed = await widgets.evaluate((root) => {
    root.classList.add("quorv-theme-brandColor-background");
    return getComputedStyle(root).backgroundColor;
  });
  expect(themed).toBe("rgb(255, 215, 0)");
});
