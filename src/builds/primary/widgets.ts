import { logger } from "#core";

logger.debug("The widgets are loaded");
