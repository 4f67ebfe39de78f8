import { expect, it } from 'vitest';
import { sanitizeMarkup } from './sanitize_markup';

/** Without the box around markup that has styles. */
const sanitize = (markup: string) => sanitizeMarkup(markup).replace(/^<div style="contain: layout[^>]*>(.*)<\/div>$/s, '$1');

it.each([
  ['a styled badge', '<b style="color: red" class="badge" data-hook="badge">New</b>'],
  ['a picture', '<img src="https://shop.example/a.png" alt="Bottle">'],
  ['a link to a new window', '<a href="/shop" target="_blank">Shop</a>'],
  ['our own elements', '<ov-elements.product.page product-id="7"></ov-elements.product.page>'],
])('keeps %s', (_, markup) => {
  expect(sanitize(markup)).toBe(markup);
});

it.each([
  ['scripts', 'a<script>run()</script>', 'a'],
  ['event handlers', '<img src="x" onerror="run()">', '<img src="x">'],
  ['event handlers of our own elements', '<ov-elements.product onclick="run()"></ov-elements.product>', '<ov-elements.product></ov-elements.product>'],
  ['script addresses', '<a href="java\tscript:run()">x</a>', '<a>x</a>'],
  ['frames', '<iframe src="https://foreign.example"></iframe>', ''],
  ['elements of others', '<evil-widget>x</evil-widget>', 'x'],
  ['forms', '<form action="https://foreign.example"><b>Password</b><input name="password"><button>Sign in</button></form>', '<b>Password</b>Sign in'],
])('removes %s', (_, markup, safe) => {
  expect(sanitize(markup)).toBe(safe);
});

it('gives names a prefix, and what refers to them', () => {
  const icon = '<svg><linearGradient id="red"></linearGradient><path fill="url(#red)" stroke="#eee"></path></svg><a href="#red" name="Sarvik">x</a>';
  expect(sanitize(icon)).toBe(
    '<svg><linearGradient id="user-content-red"></linearGradient><path fill="url(#user-content-red)" stroke="#eee"></path></svg>' +
      '<a href="#user-content-red" name="user-content-Sarvik">x</a>',
  );
});

it('lets the rules of a style element count only beside it, and no escape end the element', () => {
  const styles = `<style>@import url(https://foreign.example); @font-face { font-family: Arial } .badge { color: red; content: "\\3c/style>" }</style><i>x</i>`;
  expect(sanitize(styles).replace(/\s+/g, ' ')).toBe('<style>@scope { .badge { color: red; content: "\\3c /style>"; } }</style><i>x</i>');
});

it('leaves a page its buttons, which submit nothing', () => {
  expect(sanitizeMarkup('<form><button data-ov-action="eA==" formaction="https://foreign.example">Buy</button></form>', 'page')).toBe(
    '<div style="contain: layout"><button data-ov-action="eA==" type="button">Buy</button></div>',
  );
});
