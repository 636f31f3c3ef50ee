import { mergeLayers, rejectScripts } from "#core";
import type { BlockLayout } from "#processing";
import { completeSubType } from "./block-catalog";
import { getConfigObject } from "./block-configuration";
import type { PreparedLayout } from "./contracts";

/**
 * Copies the layout data for a block, and adds the default sub-type and the configuration of its type. Values of the
 * block itself override those. Throws if there is a script in the data.
 */
export function prepareLayout(layout: BlockLayout): PreparedLayout {
  const subType = completeSubType(layout.type, layout.subType);
  const prepared: PreparedLayout = { ...layout, ...(subType && { subType }) };
  const defaults = getConfigObject(layout.type, subType);
  if (defaults) prepared.configObject = mergeLayers({}, defaults, layout.configObject);
  rejectScripts(prepared);
  return prepared;
}
