import { pageNonce } from '../../platform/runtime/page_nonce';

/** Keeps what markup names and draws inside the markup. It works on a document that nobody sees, before the text is inserted. */

/**
 * Whatever is positioned or enlarged in this box stays in it; a shadow or a ribbon may stand out a little.
 * Elements are placed against it, not against the page.
 */
export const OWN_BOX = 'contain: layout; clip-path: inset(-16px)';

const isSecure = (address: string | null) => Boolean(address) && new URL(address!, window.location.href).protocol === 'https:';

/**
 * Frames show videos and maps of other sites, which may do everything but lead the shopper away. With the rights of its
 * origin a frame of the page's own site could reach out of its sandbox.
 */
export function keepFramesInside(body: HTMLElement): void {
  for (const frame of body.querySelectorAll('iframe')) {
    const address = frame.getAttribute('src');
    if (!isSecure(address)) {
      frame.remove();
      continue;
    }
    const isForeign = new URL(address!, window.location.href).origin !== window.location.origin;
    const rights = 'allow-scripts allow-forms allow-popups allow-popups-to-escape-sandbox allow-presentation';
    frame.setAttribute('sandbox', isForeign ? `${rights} allow-same-origin` : rights);
    frame.setAttribute('loading', 'lazy');
  }
}

/** What the page around has told may be drawn in this window. A stranger's asks the shopper for nothing. */
export function askForNothing(body: HTMLElement): void {
  for (const element of body.querySelectorAll('form, iframe, input, select, textarea')) element.remove();
}

/** A form stays when what it sends is encrypted. What stands outside a form sends nothing: of that, pages keep their buttons. */
export function keepFormsSecure(body: HTMLElement, keepsButtons: boolean): void {
  for (const form of body.querySelectorAll('form')) {
    if (!isSecure(form.getAttribute('action'))) form.replaceWith(...form.childNodes);
  }
  for (const control of body.querySelectorAll<HTMLInputElement | HTMLButtonElement>('input, select, textarea, button')) {
    const isButton = control.localName === 'button';
    // A browser fills in the shopper's password by itself.
    if (control.closest('form') && control.type !== 'password') continue;
    // The page around it may stand in a form of its own.
    if (isButton && keepsButtons) control.setAttribute('type', 'button');
    else control.replaceWith(isButton ? control.textContent : '');
  }
}

/** Makes the rules of style elements count only beside them. */
export function keepStylesInside(body: HTMLElement): void {
  for (const style of body.querySelectorAll('style')) {
    const sheet = new CSSStyleSheet();
    sheet.replaceSync(style.textContent);
    const rules = localRules(sheet).join('\n');
    const animations = Array.from(sheet.cssRules).filter(rule => rule instanceof CSSKeyframesRule);
    const text = [...animations.map(localAnimation), rules && `@scope {\n${rules}\n}`].join('\n').trim();
    // Written out, an escaped "<" is a plain one again and could end the element.
    if (pageNonce()) style.setAttribute('nonce', pageNonce());
    style.textContent = text.replace(/<(?=[/!\w])/g, '\\3c ');
  }
  for (const { style } of body.querySelectorAll<HTMLElement>('[style*=animation]')) useLocalAnimations(style);
  // Taken out of the text's flow, these would leave an empty box behind and be cut off with it.
  for (const { style } of body.querySelectorAll<HTMLElement>(':scope > [style]')) {
    if (/absolute|fixed/.test(style.position)) style.position = 'relative';
  }
}

/** The names of animations count for the whole page, where ours and the merchant's theme have some, too. */
const localName = (name: string) => `markup-${name}`;

function localAnimation(animation: CSSKeyframesRule): string {
  animation.name = localName(animation.name);
  return animation.cssText;
}

function useLocalAnimations(style: CSSStyleDeclaration): void {
  const { animationName } = style;
  if (animationName && animationName !== 'none') style.animationName = animationName.split(', ').map(localName).join(', ');
}

/** Rules for elements, also under conditions. Fonts and layers have names that count for the whole page. */
function localRules({ cssRules }: { cssRules: CSSRuleList }): string[] {
  return Array.from(cssRules).flatMap(rule => {
    if (rule instanceof CSSStyleRule) {
      useLocalAnimations(rule.style);
      return rule.cssText;
    }
    if (rule instanceof CSSMediaRule || rule instanceof CSSSupportsRule) {
      const kind = rule instanceof CSSMediaRule ? '@media' : '@supports';
      return `${kind} ${rule.conditionText} {\n${localRules(rule).join('\n')}\n}`;
    }
    return [];
  });
}
