/** The sheets of all families of blocks, in the order of their folders. */
import.meta.glob("../blocks/*/*.css", { eager: true });
