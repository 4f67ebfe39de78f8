const FOLDING_MS = 100;
const FOLDED_MS = 300;

/** Folds the panel of the page's cart icon, which opens it again by its own means. Where there are several, the open one. */
export function closeCartDropdown(): void {
  const [panel, overlay] = ['.ov-shopping-cart-dropdown', '#ov-shopping-cart-outside'].map(selector => {
    const found = [...document.querySelectorAll<HTMLElement>(selector)];
    return found.find(({ style }) => style.visibility === 'visible') ?? found[0];
  });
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
