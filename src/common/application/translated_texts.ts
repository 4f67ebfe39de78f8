import { type EnvironmentProviders, inject, provideEnvironmentInitializer, type Renderer2, RendererFactory2 } from '@angular/core';

/**
 * A browser that translates a page puts `<font>` elements into the place of its texts. What changes afterwards, the framework
 * would write into texts that nobody sees: an old total stays on the screen, and what is taken away stays beside what has come.
 * So before a text is touched it gets its place back, and the browser translates it anew.
 */
export function provideTranslatedTexts(): EnvironmentProviders {
  return provideEnvironmentInitializer(() => {
    const factory = inject(RendererFactory2);
    const known = new WeakSet<Renderer2>();
    const createRenderer = factory.createRenderer.bind(factory);
    factory.createRenderer = (...of) => {
      const renderer = createRenderer(...of);
      if (!known.has(renderer)) followTranslation(renderer);
      known.add(renderer);
      return renderer;
    };
  });
}

/** Where the framework has put a text: into what, and behind what. */
const places = new WeakMap<Node, { readonly parent: Node; readonly before: ChildNode | null }>();

function notePlace(node: Node): void {
  if (node instanceof Text && node.parentNode) places.set(node, { parent: node.parentNode, before: node.previousSibling });
}

function takePlaceBack(node: Node | null | undefined): void {
  const place = node && places.get(node);
  if (!place || node.parentNode === place.parent) return;
  const { parent, before } = place;
  takePlaceBack(before);
  let translated = before?.parentNode === parent ? before.nextSibling : parent.firstChild;
  while (translated && translated.nodeName !== 'FONT') translated = translated.nextSibling;
  translated?.replaceWith(node);
}

function followTranslation(renderer: Renderer2): void {
  const { appendChild, insertBefore, nextSibling, removeChild, setValue } = renderer;
  Object.assign(renderer, {
    appendChild(parent, child: Node) {
      appendChild.call(renderer, parent, child);
      notePlace(child);
    },
    insertBefore(parent, child: Node, next: Node | null, isMove) {
      takePlaceBack(next);
      insertBefore.call(renderer, parent, child, next, isMove);
      notePlace(child);
    },
    nextSibling(node: Node) {
      takePlaceBack(node);
      return nextSibling.call(renderer, node) as unknown;
    },
    removeChild(parent, child: Node, ...others) {
      takePlaceBack(child);
      removeChild.call(renderer, parent, child, ...others);
      places.delete(child);
    },
    setValue(node: Node, value) {
      takePlaceBack(node);
      setValue.call(renderer, node, value);
    },
  } satisfies Partial<Renderer2>);
}
