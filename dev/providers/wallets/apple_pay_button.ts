/** The element that Apple's script brings. */
class ApplePayButton extends HTMLElement {
  connectedCallback(): void {
    this.role = 'button';
    this.tabIndex = 0;
    this.ariaLabel = 'Buy with Apple Pay';
    this.textContent = 'Buy with Apple Pay';
    this.style.cssText =
      'display: grid; place-items: center; height: 44px; border-radius: 6px; background: #000; color: #fff; font: 500 16px system-ui, sans-serif; cursor: pointer';
    this.addEventListener('keydown', ({ key }) => key === 'Enter' && this.click());
  }
}

if (!customElements.get('apple-pay-button')) customElements.define('apple-pay-button', ApplePayButton);
