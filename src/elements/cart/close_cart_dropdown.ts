const FOLDING_MS = 100;
const FOLDED_MS = 300;

/** Folds the panel of the page's cart icon, which opens it again by its own means. */
export function closeCartDropdown(): void {
  const panel = document.querySelector<HTMLElement>('.ov-shopping-cart-dropdown');
  const overlay = document.getElementById('ov-shopping-cart-outside');
  if (!panel || !overlay) return;
  panel.dispatchEvent(new Event('close'));
  setTimeout(() => {
    panel.style.maxHeight = '0';
    overlay.style.visibility = 'hidden';
    setTimeout(() => {
      // The shopper may have opened it again.
      if (overlay.style.visibility === 'hidden') panel.style.visibility = 'hidden';
    }, FOLDED_MS);
  }, FOLDING_MS);
}
