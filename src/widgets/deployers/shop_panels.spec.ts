import { expect, it } from 'vitest';
import { orvaliaWidget } from '../../platform/runtime/orvalia_widget';
import { type PanelOwner, ShopPanels } from './shop_panels';

it('makes the cart anew once the site has put another body into its page', async () => {
  const panels = ShopPanels.ofPage();
  panels.join({ provider: { widgetName: 'Cart' }, panels: {} } as unknown as PanelOwner);
  const stylesHaveCome = () => document.querySelectorAll('link').forEach(link => link.onload?.(new Event('load')));
  const former = panels.makeCart();
  expect(panels.makeCart()).toBe(former);
  stylesHaveCome();
  await former.frame;

  document.body.replaceChildren();
  const { container, frame } = panels.makeCart();
  stylesHaveCome();
  expect(orvaliaWidget().cart).toBe(await frame);
  expect(container.element.isConnected).toBe(true);
  expect(document.querySelectorAll('#orvalia-cart-iframe')).toHaveLength(1);
});
