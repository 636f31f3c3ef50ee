/**
 * The style sheets of all blocks, in the order of their folders. They need a module of their own, because Vite loads
 * what a glob finds before all other imports of the module.
 */
import.meta.glob("../blocks/*/*.css", { eager: true });
