import { mergeLayers, refuseScripts } from "#core";
import type { BlockLayout } from "#processing";
import { completeSubType } from "./block-catalog";
import { getConfigObject } from "./block-configuration";
import type { PreparedLayout } from "./contracts";

/**
 * What every layout goes through before a block may draw it, wherever it comes from: the default sub-type, the
 * configuration of its type under the block's own values, and the script check.
 */
export function prepareLayout(layout: BlockLayout): PreparedLayout {
  const subType = completeSubType(layout.type, layout.subType);
  const prepared: PreparedLayout = subType === layout.subType ? layout : { ...layout, subType };
  const defaults = getConfigObject(layout.type, subType);
  if (defaults) prepared.configObject = mergeLayers({}, defaults, layout.configObject);
  refuseScripts(prepared);
  return prepared;
}
