const OURS = '[ng-version], .cdk-overlay-container';
const LOCKED = ':disabled, [inert], [inert] *';
/** A second press of Enter was meant for what stood there before. */
const PRESSABLE = 'a, button, input, select, textarea';
/** Whoever closes or exchanges something may have another place for the focus in mind. */
const OTHERS_FIRST_MS = 100;
/** Most answers are there by then. */
const LONG_LOCK_MS = 1000;

/**
 * The browser takes the focus away from what is locked, be it while the server works or because the last bottle is in the
 * cart, and from what goes with an answer. That is just when somebody without a mouse has to read on or to try again. So the
 * focus comes back to what was locked once it is free. Until then what is around it has the focus; when it has left, what
 * stands in its place.
 *
 * Only what has the focus is watched, and only in what we draw.
 */
export function keepFocus(): void {
  let held: HTMLElement | undefined;
  let around: HTMLElement[] = [];
  let gap: MutationRecord | undefined;
  let place: HTMLElement | undefined;
  let timer: ReturnType<typeof setTimeout> | undefined;

  const isFree = (element: HTMLElement) => element.isConnected && !element.matches(LOCKED) && element.getClientRects().length > 0;
  const isLost = () => document.hasFocus() && [null, document.body, held, place].includes(document.activeElement as HTMLElement | null);
  const look = () => {
    clearTimeout(timer);
    if (!held || (document.activeElement === held && isFree(held))) return;
    if (isFree(held)) timer = setTimeout(() => isLost() && held?.focus({ preventScroll: true }));
    else timer = setTimeout(goAround, held.isConnected ? LONG_LOCK_MS : OTHERS_FIRST_MS);
  };
  const goAround = () => {
    if (!isLost()) return;
    place = inGap() ?? around.find(isFree);
    if (place) focusPlace(place);
  };
  const inGap = () => {
    if (!gap || held?.isConnected) return;
    let node = gap.previousSibling ? gap.previousSibling.nextSibling : gap.target.firstChild;
    while (node && !(node instanceof HTMLElement && isFree(node) && !node.matches(':empty'))) node = node.nextSibling;
    return node instanceof HTMLElement && !node.matches(PRESSABLE) ? node : undefined;
  };
  const follow = (records: MutationRecord[]) => {
    gap = records.find(({ removedNodes }) => [...removedNodes].some(node => node.contains(held!))) ?? gap;
    look();
  };
  const watcher = new MutationObserver(follow);
  const letGo = () => {
    held = place = gap = undefined;
    clearTimeout(timer);
    watcher.disconnect();
  };

  document.addEventListener('focusin', ({ target }) => {
    if (target === place) return;
    letGo();
    const root = target instanceof HTMLElement && target.closest<HTMLElement>(OURS);
    if (!root) return;
    held = target as HTMLElement;
    around = [];
    for (let element = held.parentElement; element && root.contains(element); element = element.parentElement) around.push(element);
    watcher.observe(root, { subtree: true, childList: true, attributes: true, attributeFilter: ['disabled', 'inert'] });
  });
  // Whoever leaves what is neither locked nor taken out means to, as with the "Done" of a phone's keyboard.
  document.addEventListener('focusout', () =>
    queueMicrotask(() => {
      if (!held || document.activeElement === held) return;
      follow(watcher.takeRecords());
      if (isFree(held) && !gap) letGo();
    }),
  );
  // A tap beside it means to leave it.
  document.addEventListener('pointerdown', ({ target }) => held && !held.contains(target as Node) && letGo(), { capture: true });
}

/** Keys and screen readers go on from there. It is no stop of its own. */
export function focusPlace(place: HTMLElement): void {
  if (!place.hasAttribute('tabindex')) {
    const { outline } = place.style;
    place.tabIndex = -1;
    place.style.outline = '0';
    place.addEventListener(
      'blur',
      () => {
        place.removeAttribute('tabindex');
        place.style.outline = outline;
      },
      { once: true },
    );
  }
  place.focus({ preventScroll: true });
}
