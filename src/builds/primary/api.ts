import { publishCore } from "../publish";

publishCore({ settings: {}, texts: {} });
