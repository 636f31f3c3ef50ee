import { mergeLayers, rejectScripts } from "#core";
import type { BlockLayout } from "#processing";
import { completeSubType } from "./block-catalog";
import { getConfigObject } from "./block-configuration";
import type { PreparedLayout } from "./contracts";

/**
 * The copy that a block gets of its layout data, wherever they come from, with the default sub-type and the
 * configuration of its type under the block's own values. Scripts are refused.
 */
export function prepareLayout(layout: BlockLayout): PreparedLayout {
  const subType = completeSubType(layout.type, layout.subType);
  const prepared: PreparedLayout = { ...layout, ...(subType && { subType }) };
  const defaults = getConfigObject(layout.type, subType);
  if (defaults) prepared.configObject = mergeLayers({}, defaults, layout.configObject);
  rejectScripts(prepared);
  return prepared;
}
