import { type Frame } from '@playwright/test';
import { expect, test } from '../rig.ts';

/** As a browser's translator does it, with texts that come later, too. */
const translate = (frame: Frame) =>
  frame.evaluate(() => {
    const follow = () => {
      watch.disconnect();
      const texts = document.createTreeWalker(document.body, NodeFilter.SHOW_TEXT);
      const found: Text[] = [];
      while (texts.nextNode()) {
        const text = texts.currentNode as Text;
        if (text.data.trim() && !text.parentElement!.closest('font, script, style, textarea')) found.push(text);
      }
      for (const text of found) {
        const font = document.createElement('font');
        font.appendChild(document.createElement('font')).textContent = text.data.replaceAll('Cart', 'Carrito');
        text.replaceWith(font);
      }
      watch.observe(document.body, { childList: true, subtree: true, characterData: true });
    };
    const watch = new MutationObserver(follow);
    follow();
  });

test('a translated page says what has come into the cart', async ({ page, shop }) => {
  await page.goto(`${shop.oneLineShop}/?product-id=1001`);
  const view = page.frameLocator('#orvalia-store-front-iframe');
  await expect(view.getByRole('button', { name: 'Add To Cart' }).first()).toBeEnabled();
  for (const frame of page.frames()) await translate(frame);
  await view.getByText('Add To Carrito').first().click();
  await expect(view.getByText('Added To Carrito').first()).toBeVisible();
});
