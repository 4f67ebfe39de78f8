import { expect, it, vi } from 'vitest';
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

it('tells each deployer once that the cart is ready, whether it came before the cart, meanwhile or afterwards', async () => {
  document.body.replaceChildren();
  const panels = ShopPanels.ofPage();
  const join = () => {
    const cartReadyCallback = vi.fn();
    panels.join({ provider: { widgetName: 'Cart', maybeEnableExternalCheckout: vi.fn() }, panels: {}, getOrigin: vi.fn(), cartReadyCallback } as never);
    return cartReadyCallback;
  };
  const before = join();
  const { frame, widget } = panels.makeCart();
  const meanwhile = join();
  document.querySelectorAll('link').forEach(link => link.onload?.(new Event('load')));
  const cart = await frame;
  vi.spyOn(cart.line, 'call').mockResolvedValue(undefined as never);
  (cart as unknown as { shakeHands(): void }).shakeHands();
  await widget;
  const afterwards = join();
  await new Promise(resolve => setTimeout(resolve));
  for (const callback of [before, meanwhile, afterwards]) expect(callback).toHaveBeenCalledExactlyOnceWith(cart);
});

it('reports an order once on a site that has changed its page without loading', () => {
  document.body.replaceChildren();
  const panels = new ShopPanels();
  const join = () => {
    const [element, transactionSuccessCallback] = [document.body.appendChild(document.createElement('div')), vi.fn()];
    panels.join({ element, provider: { widgetName: 'ProductPage' }, panels: {}, transactionSuccessCallback } as never);
    return { element, transactionSuccessCallback };
  };
  const [earlier, shown] = [join(), join()];
  panels.makeCart();
  document.querySelectorAll('link').forEach(link => link.onload?.(new Event('load')));
  const report = () => (orvaliaWidget().cart as unknown as { transactionSuccessCallback(order: unknown): void }).transactionSuccessCallback({});
  earlier.element.remove();
  report();
  expect([earlier, shown].map(({ transactionSuccessCallback }) => transactionSuccessCallback.mock.calls.length)).toEqual([0, 1]);
  shown.element.remove();
  report();
  expect([earlier, shown].map(({ transactionSuccessCallback }) => transactionSuccessCallback.mock.calls.length)).toEqual([0, 2]);
});
