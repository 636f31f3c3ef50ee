// Scripts are smaller when our own modules follow each other, without a library between them.
import "dompurify";

import * as core from "#core";
import { apiNames } from "./api-names";
import { publish } from "./publish";

/** Starts the first script of a build: core, for hosts and for the scripts that follow. */
export function publishApi(profile: core.BuildProfile) {
  core.setUpBuild(profile);
  publish({ core, ...apiNames });
  Object.assign(globalThis, { quorvane: core.quorvane });
}
