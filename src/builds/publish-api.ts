// The library is imported first, because scripts compress better if our own modules are next to each other.
import "dompurify";

import * as core from "#core";
import { apiNames } from "./api-names";

/** Starts the first script of a build: core, for hosts and for the scripts that follow. */
export function publishApi(profile: core.BuildProfile) {
  core.setUpBuild(profile);
  core.publish({ core, ...apiNames });
  Object.assign(globalThis, { quorvane: core.quorvane });
}
