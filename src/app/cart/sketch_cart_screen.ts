import { mdiCartOutline, mdiClose, mdiCreditCardOutline, mdiMenuDown, mdiMinus, mdiPlus, mdiStarCircleOutline, mdiTrashCanOutline } from '@mdi/js';
import { type CartLine, type CompressedCart } from '../../platform/cart/cart_records';
import { feesOf, sumOf } from '../../platform/cart/money';
import { type HandOver } from '../../platform/runtime/first_content';
import { lineTotal } from '../../common/ordering/price/line_price';
import { formatPrice } from '../../common/products/format_price';
import { productOptionLabel } from '../../common/texts/option_texts';
import { draw, drawIcon, themeOn } from '../../common/ui/draw';
import { type CartToSketch } from '../../common/widget/widget_contracts';
import { showSketch } from '../../elements/sketches';

/** What the framed cart draws when it knows the cart, or another of its screens. */
export const successor = 'ov-cart-line, .ov-cart-empty, .ov-cart-unread, .ov-screen > :not(ov-cart-screen)';

type ShownCustomer = Pick<CartToSketch, 'isSignedIn' | 'picture'>;

export interface SketchedCart {
  handOver: HandOver;
  /** The shopper has changed the cart on the page. */
  update(cart: CompressedCart): void;
}

/** The framed cart as plain elements with the components' names and classes, until those are there. `close` works at once. */
export function sketchCartScreen(view: HTMLElement, cart: CompressedCart, { isSignedIn, picture }: ShownCustomer, close: () => void): SketchedCart {
  const screen = draw('ov-cart-screen', '');
  let drawn = '';
  const update = (newest: CompressedCart) => {
    const content = sketchContent(newest);
    const markup = content.map(part => part.outerHTML).join('');
    // Most news of the cart change nothing here, and what is being pressed must stay.
    if (markup !== drawn) screen.replaceChildren(...content);
    drawn = markup;
  };
  update(cart);
  const sketch = draw('div', 'ov-sketch', [
    draw('ov-framed-cart', themeOn(view), [
      draw('ov-widget-header', '', [
        draw('span', 'ov-header-side', [
          isSignedIn && picture && draw('img', 'ov-header-picture ov-border-primary', [], { alt: 'Profile Image', src: picture }),
          isSignedIn !== undefined && button('is-word', [isSignedIn ? 'Logout' : 'Login'], { ovHeaderButton: 'word' }),
        ]),
        draw('h1', 'ov-header-title has-left-button', ['Cart']),
        draw('span', 'ov-header-side ov-header-end', [
          button('ov-header-close', [draw('ov-icon', '', [drawIcon(mdiClose)])], { ovHeaderButton: 'icon', 'aria-label': 'Close' }),
        ]),
      ]),
      draw('ov-screens', 'ov-cart-screens', [draw('div', 'ov-screen', [screen])]),
    ]),
  ]);
  sketch.addEventListener(
    'click',
    event => {
      if (!(event.target as Element).closest('.ov-header-close, .ov-cart-footer-back, .ov-link')) return;
      event.stopPropagation();
      close();
    },
    { capture: true },
  );
  const handOver = showSketch(view, sketch);
  return {
    handOver: mount => {
      const { scrollTop } = screen.parentElement!;
      const mounted = handOver(mount);
      view.querySelector('.ov-screen:not([hidden])')?.scrollTo({ top: scrollTop });
      return mounted;
    },
    update,
  };
}

function sketchContent({ products = [] }: CompressedCart): HTMLElement[] {
  const isEmpty = !products.length;
  return [
    isEmpty
      ? draw('ov-placeholder-page', 'ov-cart-empty', [
          draw('ov-icon', 'ov-placeholder-icon', [drawIcon(mdiCartOutline)]),
          draw('h2', 'ov-placeholder-title', ['The Cart Is Empty']),
        ])
      : draw('ul', 'ov-cart-lines', products.map(sketchLine), { 'aria-label': 'Products in your cart' }),
    draw('div', 'ov-cart-foot', [
      !isEmpty &&
        draw('div', 'ov-cart-sum', [
          draw('span', '', ['Subtotal ', draw('b', 'ov-cart-amount', [formatPrice(sumOf(products.map(totalOf)))])]),
          button('ov-link', ['Continue shopping']),
        ]),
      draw('ov-cart-footer', '', [
        button('ov-cart-footer-back', ['Back']),
        button('ov-cart-footer-main', [draw('ov-icon', '', [drawIcon(mdiCreditCardOutline)]), 'Proceed to Checkout'], { disabled: isEmpty && 'disabled' }),
      ]),
    ]),
  ];
}

function totalOf({ option, ...line }: CartLine): number | undefined {
  return lineTotal({ ...line, price: option?.price ?? line.price, onlySelectedModifiersTotal: feesOf(option?.selected_product_modifiers ?? []) });
}

function sketchLine(line: CartLine): HTMLElement {
  const { option, images, quantity, ...product } = line;
  const { option_display_data: shown, selected_product_modifiers: modifiers = [], preorder_details } = option ?? {};
  const name = shown?.name || product.name || '';
  const price = option?.price ?? product.price;
  const picture = shown?.images?.primary?.['medium'] ?? images?.primary?.['medium'];
  const total = totalOf(line);
  return draw('li', 'ov-cart-item', [
    draw('ov-cart-line', '', [
      draw('div', 'ov-line-image', [
        draw('ov-product-image', '', [
          draw('span', 'ov-product-image-wrapper', [
            isPicture(picture) && draw('img', 'ov-product-image ov-is-shown', [], { src: picture, alt: '', loading: 'lazy', decoding: 'async' }),
          ]),
        ]),
      ]),
      draw('div', 'ov-line-facts', [
        draw('div', 'ov-line-head', [
          draw('div', '', [
            !!preorder_details?.['till_available'] && draw('span', 'ov-line-mark', [draw('ov-icon', '', [drawIcon(mdiStarCircleOutline)]), ' Special Order']),
            draw('span', 'ov-line-name', [name]),
            draw('span', 'ov-line-option', [productOptionLabel(option, true)]),
          ]),
          iconButton('ov-line-remove', mdiTrashCanOutline, `Remove ${name} from cart`),
        ]),
        !!modifiers.length &&
          draw(
            'dl',
            'ov-line-modifiers',
            modifiers.map(({ title, fee }) => draw('div', '', [draw('dt', '', [title]), draw('dd', '', [formatPrice(fee)])])),
          ),
        draw('div', 'ov-line-foot', [
          draw('div', 'ov-line-quantity', [
            iconButton('ov-line-less', mdiMinus, 'decrease-product-quantity-button'),
            draw('ov-product-quantity', '', [
              button('product-option-box', [
                draw('span', '', [String(quantity)]),
                Number(option?.quantity) > 1 && draw('ov-icon', 'expand-icon', [drawIcon(mdiMenuDown)]),
              ]),
            ]),
            iconButton('ov-line-more', mdiPlus, 'increase-product-quantity-button'),
          ]),
          total !== undefined &&
            draw('span', 'ov-line-price', [
              (quantity > 1 || !!modifiers.length) && draw('span', 'ov-line-each', [`${formatPrice(price)} each`]),
              draw('b', '', [formatPrice(total)]),
            ]),
        ]),
      ]),
    ]),
  ]);
}

const isPicture = (address: string | undefined): address is string => !!address && /^(https?:)?\/\//i.test(address);

const button = (className: string, content: Parameters<typeof draw>[2], attributes: Record<string, string | false> = {}) =>
  draw('button', className, content, { type: 'button', ...(attributes as Record<string, string>) });

const iconButton = (className: string, icon: string, label: string) =>
  button(`${className} mdc-icon-button`, [draw('ov-icon', '', [drawIcon(icon)])], { 'aria-label': label });
