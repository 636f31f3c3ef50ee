/** The tests run on the second build, which contains everything of the first one. */
import "../../src/builds/second/api";
import "../../src/builds/second/widgets";
