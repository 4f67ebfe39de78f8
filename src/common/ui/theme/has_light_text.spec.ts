import { expect, it, vi } from 'vitest';
import { hasLightText } from './has_light_text';

it.each([
  ['rgb(238, 238, 238)', true],
  ['rgba(34, 34, 34, 0.9)', false],
  ['oklch(0.95 0 0)', true],
  ['oklch(0.3 0.1 200 / 0.9)', false],
  ['lab(95 -1 0)', true],
  ['lch(20 40 10)', false],
  ['color(display-p3 0.9 0.9 0.8)', true],
  ['color(srgb 0 0 0.9)', false],
])('tells whether %s is light, as browsers compute it: %s', (color, isLight) => {
  vi.spyOn(window, 'getComputedStyle').mockReturnValue({ color } as CSSStyleDeclaration);
  expect(hasLightText(document.body)).toBe(isLight);
});
