/** Can this colour be used in a style rule? An unclosed comment or bracket in it would disable the rules after it. */
export function isColor(value: string) {
  const { style } = document.createElement("i");
  style.color = value;
  if (style.color === "") return false;
  style.cssText = `color: ${value}; opacity: 0`;
  return style.opacity === "0";
}

/** The colour of several layers on top of each other, as red, green and blue from 0 to 255. */
function mixColors(...layers: string[]) {
  const canvas = document.createElement("canvas");
  canvas.width = canvas.height = 1;
  const context = canvas.getContext("2d");
  if (!context) return [0, 0, 0];
  for (const layer of layers) {
    context.fillStyle = layer;
    context.fillRect(0, 0, 1, 1);
  }
  return [...context.getImageData(0, 0, 1, 1).data].slice(0, 3);
}

/** The luminance of a colour, from 0 for black to 1 for white. */
function luminance(color: string) {
  const [red = 0, green = 0, blue = 0] = mixColors(color).map((part) => {
    const share = part / 255;
    return share <= 0.04045 ? share / 12.92 : ((share + 0.055) / 1.055) ** 2.4;
  });
  return 0.2126 * red + 0.7152 * green + 0.0722 * blue;
}

/** Is the contrast between text and background high enough? The default is that of the accessibility guidelines. */
export function isReadable(color: string, background: string, contrast = 4.5) {
  const [dark = 0, light = 0] = [luminance(color), luminance(background)].sort((one, other) => one - other);
  return (light + 0.05) / (dark + 0.05) >= contrast;
}

/** A colour for text on a light background. If it is too pale to read, it is darkened until it can be read. */
export function readableTextColor(color: string) {
  if (isReadable(color, "white", 3)) return color;
  let darker = color;
  for (let share = 0.1; share < 1 && !isReadable(darker, "white"); share += 0.1) {
    darker = `rgb(${mixColors(color, `rgba(0, 0, 0, ${share})`).join(", ")})`;
  }
  return darker;
}
