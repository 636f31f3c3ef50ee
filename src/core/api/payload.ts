import { decodeBase64 } from "../tools/base64";
import type { StartConfig } from "./contracts";

/** Hosts write the flag as true, 1, "1" or "true". */
const isEncoded = (flag: unknown) => flag === "true" || Number(flag) === 1;

/** What a host has handed over to be shown. It may come as JSON in Base64 text; one that can't be read is nothing. */
export function readPayload({
  payload,
  isPayloadEncoded,
}: Pick<StartConfig, "payload" | "isPayloadEncoded">) {
  if (!isEncoded(isPayloadEncoded)) return payload;
  try {
    return JSON.parse(decodeBase64(String(payload))) as unknown;
  } catch {
    return undefined;
  }
}
