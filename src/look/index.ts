/**
 * All style sheets of the widgets. A later one wins over an earlier one, so those of blocks follow what is around them.
 */
import "./index.css";
import "./blocks";
import "../enrichment/transaction-editor.css";
