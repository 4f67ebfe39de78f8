/** Styles that no page around the map changes by accident: each element's own class, and nothing inherited that matters. */
export const STYLES = `
  .demo-map { all: initial; position: relative; display: block; width: 100%; height: 100%; overflow: hidden; isolation: isolate; background: #eceff1; cursor: grab; font: 13px/1.4 system-ui, sans-serif; touch-action: pan-y; user-select: none }
  .demo-map:focus-visible { outline: 2px solid #1a73e8; outline-offset: -2px }
  .demo-map.is-greedy { touch-action: none }
  .demo-map.is-dragged { cursor: grabbing }
  .demo-map > canvas { position: absolute; inset: 0; width: 100%; height: 100%; max-width: none }
  .demo-map-marker { all: initial; position: absolute; display: block; cursor: pointer; font: 600 13px/1 system-ui, sans-serif; color: #111; text-align: center }
  .demo-map-marker:focus-visible { outline: 2px solid #1a73e8; outline-offset: 2px; border-radius: 6px }
  .demo-map-marker img { position: absolute; inset: 0; width: 100%; height: 100% }
  .demo-map-marker span::before { content: attr(data-text) }
  .demo-map-marker span { position: absolute; left: 50%; transform: translate(-50%, -50%); white-space: nowrap }
  .demo-map-window { position: absolute; z-index: 100000; max-width: 240px; padding: 12px 36px 12px 14px; transform: translate(-50%, -100%); border-radius: 8px; background: #fff; color: #222; box-shadow: 0 2px 10px rgb(0 0 0 / 30%); cursor: auto; user-select: text }
  .demo-map-window > button { all: initial; position: absolute; top: 4px; right: 4px; width: 28px; height: 28px; font: 18px/28px system-ui, sans-serif; text-align: center; cursor: pointer }
  .demo-map-zoom { position: absolute; right: 10px; bottom: 24px; display: grid; border-radius: 4px; background: #fff; box-shadow: 0 1px 4px rgb(0 0 0 / 30%) }
  .demo-map-zoom[hidden] { display: none }
  .demo-map-zoom button { all: initial; width: 40px; height: 40px; font: 22px/40px system-ui, sans-serif; color: #555; text-align: center; cursor: pointer }
  .demo-map-zoom button:focus-visible, .demo-map-window > button:focus-visible { outline: 2px solid #1a73e8 }
  .demo-map-zoom button + button { border-top: 1px solid #e6e6e6 }
  .demo-map-source { position: absolute; right: 0; bottom: 0; padding: 1px 6px; background: rgb(255 255 255 / 70%); color: #555; font-size: 10px }
`;

/**
 * Adds the two zoom buttons and the source label to the map's root. A click hands 1 or -1 to
 * zoomBy; the caller decides what zoom comes of it and where it ends.
 */
export function addZoomButtons(root: HTMLElement, zoomBy: (step: number) => void): HTMLElement {
  const buttons = document.createElement('div');
  buttons.className = 'demo-map-zoom';
  for (const [name, sign, step] of [['Zoom in', '+', 1] as const, ['Zoom out', '−', -1] as const]) {
    // The type matters when the map stands inside a form, where a button without one would submit
    // it.
    const button = Object.assign(document.createElement('button'), { type: 'button', textContent: sign, title: name });
    // A screen reader would otherwise have just the sign to read out.
    button.setAttribute('aria-label', name);
    button.addEventListener('click', () => zoomBy(step));
    // The order counts: plus comes first and so stands on top in the grid, and the style for a
    // button after a button draws the line between the two.
    buttons.append(button);
  }
  // The label is a sibling of the buttons, not a child, so it stays when they are hidden.
  root.append(buttons, Object.assign(document.createElement('div'), { className: 'demo-map-source', textContent: 'Demo map' }));
  // Returned so that the caller can set hidden on it. The styles need their own rule for that,
  // because the display: grid of the class would otherwise win over the browser's rule for hidden
  // elements.
  return buttons;
}
