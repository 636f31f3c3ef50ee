import { playwright } from "@vitest/browser-playwright";
import { defineConfig } from "vitest/config";
import type { Reporter } from "vitest/node";
import { findChromium, hasWebKit } from "./tools/setup.js";

/**
 * Ends the output with the plain line from which CI counts the tests. Errors outside of tests count as failed tests, and
 * so does a file that failed or never ran without a failed test of its own.
 */
const totals: Reporter = {
  onTestRunEnd(modules, unhandledErrors) {
    let passed = 0;
    let failed = unhandledErrors.length;
    for (const module of modules) {
      const isDone = ["passed", "skipped"].includes(module.state());
      passed += [...module.children.allTests("passed")].length;
      failed += [...module.children.allTests("failed")].length || (isDone ? 0 : 1);
    }
    if (!hasWebKit())
      console.log("Left out: the tests in Safari's engine, which need Debian's webkit2gtk-driver and xvfb.");
    console.log(`${passed} passed, ${failed} failed`);
  },
};

/** While the tests run once, no module changes: browsers need not ask for each anew in every file. */
const headers: Record<string, string> = process.argv.includes("run")
  ? { "Cache-Control": "max-age=3600" }
  : {};

export default defineConfig({
  test: {
    reporters: ["default", totals],
    // These limits only end tests that hang: on a busy machine, pages may need twenty times as long as on an idle one.
    testTimeout: 180_000,
    hookTimeout: 180_000,
    expect: { poll: { timeout: 30_000 } },
    // What a test watches or replaces is as it was when the next one begins.
    restoreMocks: true,
    clearMocks: true,
    unstubGlobals: true,
    projects: [
      {
        extends: true,
        test: { name: "node", include: ["tests/{node,pages}/**/*.test.ts"], env: { TZ: "America/New_York" } },
      },
      {
        extends: true,
        server: { headers },
        test: {
          name: "browser",
          include: ["tests/browser/**/*.test.ts"],
          setupFiles: "tests/browser/setup.ts",
          browser: {
            enabled: true,
            headless: true,
            screenshotFailures: false,
            connectTimeout: 180_000,
            provider: playwright({
              launchOptions: { executablePath: findChromium() },
              contextOptions: { locale: "en-US", timezoneId: "America/New_York" },
            }),
            instances: [{ browser: "chromium" }],
          },
        },
      },
    ],
  },
});
