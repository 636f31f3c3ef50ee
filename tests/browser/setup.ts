import { beforeAll, vi } from "vitest";
import { userEvent } from "vitest/browser";
import "../../src/look";

// The runner looks once for the frame in which a file runs, and gives up when a busy browser has not named it yet. So a
// key that means nothing is pressed until it arrives, before a test presses one.
beforeAll(() => vi.waitFor(() => userEvent.keyboard("{Shift}"), { timeout: 20_000 }));
