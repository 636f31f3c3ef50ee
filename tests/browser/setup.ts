import { beforeAll, beforeEach, vi } from "vitest";
import { userEvent } from "vitest/browser";
import "../../src/look";

// With a busy browser, the first key press of a test file may fail, because the test runner does not find its frame
// yet. So a key without an effect is pressed until it works.
beforeAll(() => vi.waitFor(() => userEvent.keyboard("{Shift}"), { timeout: 120_000 }));

// After another key, the first tap of a test is no double tap with the last one of the test before.
beforeEach(() => void dispatchEvent(new KeyboardEvent("keydown", { key: "Shift" })));
