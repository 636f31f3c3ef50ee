/**
 * All style sheets of the widgets. Later rules override earlier ones, so those of blocks come after the shared ones.
 */
import "./index.css";
import "./blocks";
import "../enrichment/transaction-editor.css";
