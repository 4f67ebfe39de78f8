import { expect, it, vi } from 'vitest';
import { findOtherHost, findOwnScript } from './widget_host';

vi.mock('../../../settings', () => ({
  settings: { widgetHostProduction: 'https://widgets.example', widgetHostStaging: 'https://staging.example', widgetHostLocal: '' },
}));

it.each([
  ['https://widgets.example/orvalia-widget.min.js', 'orvalia-widget.min.js'],
  ['https://widgets.example/orvalia-widget-bundle.js?v=7', 'orvalia-widget-bundle.js'],
])('finds itself in %s', (src, file) => {
  document.head.innerHTML = `<script src="https://widgets.example/orvalia-elements.js"></script><script src="${src}"></script>`;
  expect(findOwnScript()).toEqual({ element: document.scripts[1], file, host: 'https://widgets.example' });
});

it.each([
  ['?orvalia-staging', 'https://staging.example'],
  ['?a=1&ORVALIA-STAGING', 'https://staging.example'],
  ['?orvalia-production&orvalia-staging', 'https://staging.example'],
  ['?orvalia-staging=1', undefined],
  ['#orvalia-staging', undefined],
  ['?a=1#orvalia-staging', 'https://staging.example'],
  ['?orvalia-staging&orvalia-debug', undefined],
  ['?orvalia-production', undefined], // where it is already
  ['?orvalia-local', undefined], // this installation has none
])('with "%s" in the address moves to %s', (address, host) => {
  document.head.innerHTML = '<script src="https://widgets.example/orvalia-widget.js"></script>';
  window.history.replaceState(null, '', `/${address}`);
  expect(findOtherHost(findOwnScript())).toBe(host);
});

it('stays on the production host when it stands inside the page', () => {
  document.head.innerHTML = '';
  window.history.replaceState(null, '', '/?orvalia-staging');
  expect(findOwnScript().host).toBe('https://widgets.example');
  expect(findOtherHost(findOwnScript())).toBeUndefined();
});

it('works on the real element when the page has a proxy of it', () => {
  const real = document.createElement('script');
  document.head.innerHTML = '<script src="https://widgets.example/orvalia-widget.js"></script>';
  Object.assign(document.scripts[0]!, { isProxyNode: true, proxiedNode: real });
  expect(findOwnScript().element).toBe(real);
});
