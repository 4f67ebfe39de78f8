import { IS_LOADING, IS_SKETCHED } from './element_interfaces';
import { shownPictures } from './product/picture/shown_pictures';

/** Puts what `mount` draws in the place of a sketch. */
export type HandOver = <Mounted>(mount: () => Mounted) => Mounted;

/** Shows plain elements in a custom element until its component is there. */
export function showSketch(host: HTMLElement, sketch: HTMLElement): HandOver {
  host.append(sketch);
  host.setAttribute(IS_LOADING, IS_SKETCHED);
  for (const picture of sketch.querySelectorAll('img')) picture.onload = () => shownPictures().add(picture.getAttribute('src')!);
  // What can be pressed is pressed again when it works. A link with an address works already.
  sketch.addEventListener('click', event => {
    const control = (event.target as Element).closest('button, a:not([href])');
    if (!control) return;
    event.preventDefault();
    control.ariaBusy = 'true';
  });
  return mount => {
    const pressed = sketch.querySelector('[aria-busy]');
    const focused = sketch.contains(document.activeElement) && document.activeElement;
    sketch.remove();
    const mounted = mount();
    // The component's parts have the classes of those that stood for them.
    const successorOf = (part: Element | null | false) => (part ? host.querySelector<HTMLElement>(`.${part.classList[0]}`) : null);
    successorOf(focused)?.focus({ preventScroll: true });
    const control = successorOf(pressed);
    // Of a product that is in the cart already, the same button would take it out.
    if (!control?.matches('.ov-is-in-cart')) control?.click();
    return mounted;
  };
}
