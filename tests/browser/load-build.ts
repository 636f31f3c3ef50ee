/** The build that the tests run on: the second one, which has all that the first one has. */
import "../../src/builds/second/api";
import "../../src/builds/second/widgets";
