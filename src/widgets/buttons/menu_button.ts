import { BuyButton } from './buy_button';

export interface MenuButtonSettings {
  icon_id: string;
  button_id: string;
  button_key: string;
  position?: number;
  text?: string;
}

const BUTTON_TOOLTIPS: Record<string, string> = {
  cartButton: 'Cart',
  customerProfileButton: 'Profile',
  orderHistoryButton: 'Order History',
  eventsButton: 'Events',
  wineClubButton: 'Our Clubs',
  notificationsButton: 'Notifications',
  giftCardsButton: 'Gift Cards',
};

/** A button of the side menu. It stays in its column. */
export class MenuButton extends BuyButton {
  readonly icon = document.createElement('div');

  constructor(element: Element, { icon_id, button_id, button_key, position, text = '' }: MenuButtonSettings) {
    super(element);
    const { button } = this;
    button.classList.add('orvalia-menu-button');
    const tooltip = Object.hasOwn(BUTTON_TOOLTIPS, button_key) ? BUTTON_TOOLTIPS[button_key]! : undefined;
    if (tooltip) {
      button.classList.add('ov-tooltip');
      button.append(Object.assign(document.createElement('span'), { className: 'ov-tooltiptext', textContent: tooltip }));
      button.setAttribute('aria-label', tooltip);
    }
    this.icon.id = icon_id;
    button.append(this.icon);
    button.id = button_id;
    if (position !== undefined) button.style.order = String(position);
    this.setText(text);
  }

  /** Each comes with its own style sheet, in any order; the keyboard meets them in the order of their places. */
  protected override placeIn(element: Element): void {
    const buttons = BuyButton.getRegisteredButtons().map(({ button }) => button);
    const rank = (button: Element) => Number((button as HTMLElement).style.order) * buttons.length + buttons.indexOf(button as HTMLDivElement);
    const next = [...element.children].find(other => rank(other) > rank(this.button));
    element.insertBefore(this.button, next ?? null);
    this.button.classList.toggle('stands-alone', element === document.body);
  }

  override setText(text: string | number): void {
    super.setText(text);
    this.animate();
  }

  override move(): void {
    // The column holds it.
  }
}
