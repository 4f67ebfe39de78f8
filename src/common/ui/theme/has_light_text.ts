/** Light text means that a page, or this part of it, is dark. */
export function hasLightText(element: Element): boolean {
  const { color } = getComputedStyle(element);
  const [first = 0, green = 0, blue = 0] = color
    .split(/[(, ]+/)
    .map(parseFloat)
    .filter(part => !isNaN(part));
  // "oklch(0.95 0 0)" and "lab(95 0 0)" begin with their lightness.
  const lightness = /^(ok)?l/.test(color) ? first : 0.299 * first + 0.587 * green + 0.114 * blue;
  return lightness > 0.55 * (color.startsWith('rgb') ? 255 : color.startsWith('l') ? 100 : 1);
}
