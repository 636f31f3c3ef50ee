import { goBackByFragment } from "./going-back";

window.launch.initHook(() => goBackByFragment(window.$.mobile.urlHistory));
