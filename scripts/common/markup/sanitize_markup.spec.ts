import { expect, it } from 'vitest';
import { sanitizeMarkup } from './sanitize_markup';

it.each([
  ['a styled badge', '<b style="color: red" class="badge" data-hook="badge">New</b>'],
  ['a picture', '<img src="https://shop.example/a.png" alt="Bottle">'],
  ['a style element that stands first', '<style>.badge { color: red }</style><i>x</i>'],
  ['a link to a new window', '<a href="/shop" target="_blank">Shop</a>'],
  ['our own elements', '<ov-elements.product.page product-id="7"></ov-elements.product.page>'],
])('keeps %s', (_, markup) => {
  expect(sanitizeMarkup(markup)).toBe(markup);
});

it.each([
  ['scripts', 'a<script>run()</script>', 'a'],
  ['event handlers', '<img src="x" onerror="run()">', '<img src="x">'],
  ['event handlers of our own elements', '<ov-elements.product onclick="run()"></ov-elements.product>', '<ov-elements.product></ov-elements.product>'],
  ['script addresses', '<a href="java\tscript:run()">x</a>', '<a>x</a>'],
  ['frames', '<iframe src="https://foreign.example"></iframe>', ''],
  ['elements of others', '<evil-widget>x</evil-widget>', 'x'],
])('removes %s', (_, markup, safe) => {
  expect(sanitizeMarkup(markup)).toBe(safe);
});
