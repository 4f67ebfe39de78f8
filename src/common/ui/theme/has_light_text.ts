/** Light text means that a page, or this part of it, is dark. */
export function hasLightText(element: Element): boolean {
  const [red, green, blue] = getComputedStyle(element)
    .color.match(/^rgba?\((\d+), (\d+), (\d+)/)
    ?.slice(1)
    .map(Number) ?? [0, 0, 0];
  return 0.299 * red! + 0.587 * green! + 0.114 * blue! > 140;
}
