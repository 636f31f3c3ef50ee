/*
 * Starts the second script with the shared block families alone.
 */
import { publishWidgets } from "../publish-widgets";

publishWidgets();
