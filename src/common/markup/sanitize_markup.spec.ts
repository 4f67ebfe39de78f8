import { expect, it } from 'vitest';
import { sanitizeMarkup } from './sanitize_markup';

/** Without the box around markup that has styles. */
const sanitize = (markup: string) => sanitizeMarkup(markup).replace(/^<div style="contain: layout[^>]*>(.*)<\/div>$/s, '$1');

it.each([
  ['a styled badge', '<b style="color: red" class="badge" data-hook="badge">New</b>'],
  ['a picture', '<img src="https://shop.example/a.png" alt="Bottle">'],
  ['a link to a new window', '<a href="/shop" target="_blank">Shop</a>'],
  ['our own elements', '<ov-elements.product.page product-id="7"></ov-elements.product.page>'],
  ['the ids of what is linked to', '<h2 id="title">Wines</h2><a href="#title">x</a>'],
  ['a form that sends what it asks for encrypted', '<form action="https://news.example"><input name="name"><button>Send</button></form>'],
])('keeps %s', (_, markup) => {
  expect(sanitize(markup)).toBe(markup);
});

it.each([
  ['scripts', 'a<script>run()</script>', 'a'],
  ['event handlers', '<img src="x" onerror="run()">', '<img src="x">'],
  ['event handlers of our own elements', '<ov-elements.product onclick="run()"></ov-elements.product>', '<ov-elements.product></ov-elements.product>'],
  ['script addresses', '<a href="java\tscript:run()">x</a>', '<a>x</a>'],
  ['frames of other kinds than https', '<iframe src="http://foreign.example"></iframe><iframe srcdoc="x"></iframe>', ''],
  ['what opens a window over the page', '<ov-elements.common-modal data="{}"></ov-elements.common-modal>', ''],
  ['names of globals that we read', '<a id="Sarvik" name="gtag">x</a><i id="orvalia-cart">y</i>', '<a>x</a><i>y</i>'],
  ['elements of others', '<evil-widget>x</evil-widget>', 'x'],
  ['other forms', '<form action="http://foreign.example"><b>Name</b><input name="name"><button>Send</button></form>', '<b>Name</b>Send'],
  ['password fields', '<form action="https://foreign.example"><input type="password"></form>', '<form action="https://foreign.example"></form>'],
])('removes %s', (_, markup, safe) => {
  expect(sanitize(markup)).toBe(safe);
});

it('shows a video in a sandbox, with no way to the page around it', () => {
  const frame = sanitize('<iframe src="https://video.example/7" allowfullscreen onload="run()"></iframe>');
  expect(frame).toMatch(/^<iframe (?=.*src="https:\/\/video\.example\/7")(?=.*sandbox="allow-scripts [^"]*allow-same-origin")(?!.*top-navigation|.*onload)/);
});

it('lets the rules of a style element count only beside it, and no escape end the element', () => {
  const styles = `<style>@import url(https://foreign.example); @font-face { font-family: Arial } .badge { color: red; content: "\\3c/style>" }</style><i>x</i>`;
  expect(sanitize(styles).replace(/\s+/g, ' ')).toBe('<style>@scope { .badge { color: red; content: "\\3c /style>"; } }</style><i>x</i>');
});

it('keeps animations under names of their own', () => {
  const moving = '<style>@keyframes spin { to { rotate: 1turn } } b { animation-name: spin }</style><b>x</b>';
  expect(sanitize(moving)).toMatch(/@keyframes markup-spin[^]*@scope[^]*markup-spin/);
});

it('leaves a page its buttons, which submit nothing', () => {
  expect(sanitizeMarkup('<form><button data-ov-action="eA==" formaction="https://foreign.example">Buy</button></form>', 'page')).toBe(
    '<div style="contain: layout"><button data-ov-action="eA==" type="button">Buy</button></div>',
  );
});
