/** The elements whose sketch waits to be seen. */
const waiting = new WeakMap<Element, () => void>();

let sight: IntersectionObserver | undefined;

/**
 * Resolves when the shopper is less than a screen away from the element's sketch, or something has pressed it; at once
 * without a sketch. A long shelf then costs what is seen of it. In a tab that was opened for later everything gets ready.
 */
export function comesIntoView(host: Element): Promise<void> {
  const sketch = host.querySelector(':scope > .ov-sketch');
  if (!sketch || document.hidden) return Promise.resolve();
  sight ??= new IntersectionObserver(
    entries => {
      for (const { target, isIntersecting } of entries) if (isIntersecting) waiting.get(target)?.();
    },
    // The second for shelves that scroll by themselves.
    { rootMargin: '100%', scrollMargin: '100%' },
  );
  sight.observe(sketch);
  return new Promise<void>(resolve => {
    waiting.set(sketch, resolve);
    sketch.addEventListener('click', () => resolve(), { once: true });
  }).finally(() => sight!.unobserve(sketch));
}
