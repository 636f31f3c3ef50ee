/*
 * Hands both print functions to core as soon as it is loaded.
 */
import { setPrinter } from "#core";
import { printElement, printStory } from "#print";

setPrinter({ printElement, printStory });
