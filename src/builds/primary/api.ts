/*
 * Starts the first script with no settings or texts of its own.
 */
import { publishApi } from "../publish-api";

publishApi({ settings: {}, texts: {} });
