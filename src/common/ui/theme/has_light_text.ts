/** Light text means that a page, or this part of it, is dark. */
export function hasLightText(element: Element): boolean {
  return isLight(getComputedStyle(element).color);
}

/** Whether the nearest ground behind the element is light; undefined where a picture or something else that can't be read lies there. */
export function hasLightGround(element: Element): boolean | undefined {
  for (let ground: Element | null = element; ground; ground = ground.parentElement) {
    const { backgroundColor, backgroundImage } = getComputedStyle(ground);
    if (backgroundImage !== 'none') return undefined;
    if (/^rgb\(/.test(backgroundColor)) return isLight(backgroundColor);
    if (!/^rgba\(.*, 0\)$/.test(backgroundColor)) return undefined;
  }
  return true;
}

function isLight(color: string): boolean {
  const [red, green, blue] = color
    .match(/^rgba?\((\d+), (\d+), (\d+)/)
    ?.slice(1)
    .map(Number) ?? [0, 0, 0];
  return 0.299 * red! + 0.587 * green! + 0.114 * blue! > 140;
}
