import * as core from "#core";
import { publish } from "../publish";

publish({ core, ...core.corePublicNames });
