/**
 * The sheets of all families of blocks, in the order of their folders. They have a module of their own, because what a
 * glob finds is loaded before all other imports of its module.
 */
import.meta.glob("../blocks/*/*.css", { eager: true });
