/** The page around holds the cart: its frame shows it at once, and follows it until the page's own screen stands there. */
import { sketchCartScreen, type SketchedCart, successor } from '../../../app/cart/sketch_cart_screen';
import { wearLook } from '../../../common/widget/page_look';
import { type CartToSketch, pageEnd, takeContent } from '../../../common/widget/widget_contracts';
import { isFramed } from '../../../platform/runtime/embedder';
import { findEmbedder } from '../../../platform/runtime/find_embedder';
import { firstContent, keepSketch } from '../../../platform/runtime/first_content';
import { handleConfigFonts } from '../../../platform/runtime/fonts';
import { serveRemote } from '../../../platform/runtime/remote_calls';
import { notify } from '../../../platform/runtime/remote_function';
import { isPainted, loadPageAfter, pageIsParsed } from './show_first_content';

/** A panel that is still closed paints nothing. */
const PATIENCE_MS = 150;

let shown: SketchedCart | undefined;

void loadPageAfter(isFramed() ? showCart() : Promise.resolve(), PATIENCE_MS);

async function showCart(): Promise<void> {
  const { origin } = findEmbedder();
  const content = takeContent();
  wearLook(window.name);
  serveRemote('Cart_cartContentChanged', cart => {
    if (firstContent().isOver) return;
    if (!shown) void askForCart();
    else if (cart && !cart.isUnread) shown.update(cart);
  });
  serveRemote('Cart_cartReady', () => void (shown ?? firstContent().isOver ?? askForCart()));
  if (!content || !origin) return;
  // The panel opens while the lines are drawn.
  notify('Cart_contentToSketch');
  await pageIsParsed();
  draw(content);
  await isPainted();
}

/** The frame was there before the cart. */
async function askForCart(): Promise<void> {
  const content = await pageEnd('Cart').call('contentToSketch');
  await pageIsParsed();
  if (content) draw(content);
}

function draw({ cart, colors, isSignedIn, picture, ...fonts }: CartToSketch): void {
  if (shown || firstContent().isOver) return;
  handleConfigFonts(fonts);
  const view = document.querySelector<HTMLElement>('main.ov-view')!;
  shown = sketchCartScreen(view, cart, { isSignedIn, picture }, () => notify('Cart_closeUs'));
  keepSketch(view, { handOver: shown.handOver, successor }, colors);
}
