/** The drawing library would load fonts for some icons from a server of its own choice, unless these addresses are empty. */
Object.assign(globalThis, {
  __SNAPDOM_ICON_FONTS__: {
    materialIconsFilled: "",
    materialIconsOutlined: "",
    materialIconsRound: "",
    materialIconsSharp: "",
  },
});
