/**
 * For what our scripts hang into a page. A site that exchanges its page's body may keep a copy of it and show that after "Back": ours would
 * be dead there, and they hang it up anew. This mark has it left out.
 */
export function notForCopies<Target extends HTMLElement>(element: Target): Target {
  element.dataset['turboTemporary'] = '';
  return element;
}
