import { onceInWindow } from '../window/window_store';

/**
 * For what our scripts hang into a page. A site that exchanges its page's body may keep a copy of it and show that after "Back": ours would
 * be dead there, and they hang it up anew. So copies lose what has this mark, as the most common of such libraries announces them.
 */
export function notForCopies<Target extends HTMLElement>(element: Target): Target {
  onceInWindow('copies of the page', () => {
    document.addEventListener('turbo:before-render', event => {
      const { newBody } = (event as CustomEvent<{ newBody: HTMLElement }>).detail;
      for (const copy of newBody.querySelectorAll('[data-ov-no-copy]')) copy.remove();
    });
    return true;
  });
  element.dataset['ovNoCopy'] = '';
  return element;
}
