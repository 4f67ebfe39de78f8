import { afterEach, describe, expect, it } from 'vitest';
import { embedder } from '../../platform/runtime/embedder';
import { sanitizeMarkup, type MarkupKind } from './sanitize_markup';

/** Without the box around markup that draws, and its element for the rules. */
const sanitize = (markup: string, kind?: MarkupKind) => sanitizeMarkup(markup, kind).replace(/^<div style="contain: [^>]*><div>(.*)<\/div><\/div>$/s, '$1');

const VIDEO = /^<iframe (?=.*src="https:\/\/video\.example\/7")(?=.*sandbox="allow-scripts [^"]*")(?!.*top-navigation|.*onload|.*name=)/;
const NEWSLETTER = '<form action="https://news.example/join"><input name="email"><button>Join</button></form>';
const JOIN = NEWSLETTER.replace('">', '" target="_blank" rel="noopener">');
const ACTION = 'data-ov-action="eyJhY3Rpb24iOiJwb3N0VG9VUkwifQ=="';

/** What somebody may write who writes a product's description, and what a shopper gets of it; then of a page that a merchant designs. */
const PIECES: [name: string, markup: string, asText: string | RegExp, asPage?: string | RegExp][] = [
  ['a styled badge', '<b style="color: red" class="badge">New</b>', '<b style="color: red" class="badge">New</b>'],
  ['a picture', '<img src="https://shop.example/a.png" alt="Bottle">', /^<img src="https:\/\/shop.example\/a.png" alt="Bottle" style="max-width: 100%;/],
  ['a link in the shop', '<a href="/shop">Shop</a>', '<a href="/shop">Shop</a>'],
  ['a table of contents', '<h2 id="red">Red</h2><a href="#red">x</a>', /id="(user-content-red)".*href="#\1"/, '<h2 id="red">Red</h2><a href="#red">x</a>'],
  ['a drawing', '<svg><linearGradient id="g"/><path fill="url(#g)"/></svg>', /id="(user-content-g)".*url\(#\1\)/, /id="g".*url\(#g\)/],

  [
    'a link elsewhere',
    '<a href="//wine.example/" target="rgb(1, 2, 3)" rel="opener">x</a>',
    '<a href="http://wine.example/" target="_blank" rel="noopener">x</a>',
  ],
  ['script addresses', '<a href="java\tscript:run()">x</a>', '<a>x</a>'],
  ['scripts', 'a<script>run()</script>', 'a'],
  ['event handlers', '<br onclick="run()">', '<br>'],
  ['elements of others', '<evil-widget>x</evil-widget>', 'x'],
  [
    'what lies over the page',
    '<dialog open>x</dialog><button popovertarget="p">y</button><p id="p" popover>z</p>',
    'xy<p id="user-content-p">z</p>',
    'x<button type="button">y</button><p id="p">z</p>',
  ],
  [
    'names of globals',
    '<a id="Sarvik" name="gtag">x</a><i id="orvalia-cart">y</i>',
    /^<a id="user-content-Sarvik">x<\/a><i id="user-content-orvalia-cart">y<\/i>$/,
    '<a>x</a><i>y</i>',
  ],

  [
    'our elements',
    '<ov-elements.product product-id="7" onclick="run()"></ov-elements.product>',
    '',
    '<ov-elements.product product-id="7"></ov-elements.product>',
  ],
  ['our elements over the page', '<ov-elements.common-modal data="{}"></ov-elements.common-modal>', ''],
  ['actions', `<button ${ACTION} formaction="https://news.example">Buy</button>`, 'Buy', `<button ${ACTION} type="button">Buy</button>`],
  ['what a site’s own scripts obey', '<a href="/account" data-method="delete">x</a>', '<a href="/account">x</a>', /data-method/],
  ['a video', '<iframe src="https://video.example/7" name="x" allowfullscreen onload="run()"></iframe>', '', VIDEO],
  ['frames of our own', `<iframe src="http://localhost:9003/store_mobile.html?app-id=x"></iframe><iframe src="/"></iframe><iframe srcdoc="x"></iframe>`, ''],
  ['a form that sends elsewhere', NEWSLETTER, 'Join', JOIN],
  [
    'a form that sends to the shop',
    '<form action="/api/v1/users/customer" method="post"><input name="email"><button>Win</button></form>',
    'Win',
    '<input><button type="button">Win</button>',
  ],
  ['a form that sends to the API', '<form action="https://localhost:3001/api/v1/users/customer"><b>Win</b></form>', '<b>Win</b>'],
  ['passwords', '<form action="https://news.example/join"><input type="PassWord"></form>', '', /^<form [^>]*><\/form>$/],
];

describe.each(['text', 'page'] as const)('of a %s', kind => {
  it.each(PIECES.map(([name, markup, asText, asPage = asText]) => [name, markup, kind === 'page' ? asPage : asText] as const))('%s', (_, markup, safe) => {
    if (typeof safe === 'string') expect(sanitize(markup, kind)).toBe(safe);
    else expect(sanitize(markup, kind)).toMatch(safe);
  });
});

describe('in a frame', () => {
  const { isAlone, origin } = embedder();
  afterEach(() => Object.assign(embedder(), { isAlone, origin, isStranger: undefined }));

  it('links lead the whole window to the shop, and nobody into another screen of the frame', () => {
    Object.assign(embedder(), { isAlone: false, origin: 'https://shop.example' });
    expect(sanitize('<a href="/wines">x</a><a href="#/widget/7">y</a>')).toBe('<a href="https://shop.example/wines" target="_top">x</a><a>y</a>');
  });

  it('a site that nobody knows shows no more than texts', () => {
    Object.assign(embedder(), { isAlone: false, origin: 'https://stranger.example', isStranger: true });
    expect(sanitize(`${NEWSLETTER} `, 'page')).toBe('Join ');
  });
});

describe('styles', () => {
  it('count only beside their element, say how things look, and no escape ends the element', () => {
    const styles = `<style>@import url(https://foreign.example); @font-face { font-family: Arial } #a { color: red; content: "\\3c/style>"; view-transition-name: root }</style><i id="a">x</i>`;
    expect(sanitize(styles).replace(/\s+/g, ' ')).toBe(
      '<style>@scope { #user-content-a { color: red; content: "\\3c /style>"; } }</style><i id="user-content-a">x</i>',
    );
  });

  it('keep animations under names of their own', () => {
    const moving = '<style>@keyframes spin { to { rotate: 1turn } } b { animation-name: spin }</style><b>x</b>';
    expect(sanitize(moving)).toMatch(/@keyframes markup-spin[^]*@scope[^]*markup-spin/);
  });
});
