/*
 * Turns pointer, wheel and key events on the map's root element into pans, zooms and map events. A
 * press on the ground stores the last pixel, moves beyond a small threshold become a drag, and
 * release ends it. The drag flag outlives the release, because the browser sends the click
 * afterwards and it must not count as one. Options are asked for at each event, so changes to them
 * take effect at once.
 */
import { type Map, type MapOptions } from './map.ts';

/** Less is a click. */
const DRAG_PX = 4;
const KEY_STEP_PX = 80;
const WHEEL_PAUSE_MS = 120;

const KEYS: Record<string, (map: Map) => void> = {
  ArrowUp: map => map.panBy(0, -KEY_STEP_PX),
  ArrowDown: map => map.panBy(0, KEY_STEP_PX),
  ArrowLeft: map => map.panBy(-KEY_STEP_PX, 0),
  ArrowRight: map => map.panBy(KEY_STEP_PX, 0),
  '+': map => map.setZoom(map.getZoom()! + 1),
  '=': map => map.setZoom(map.getZoom()! + 1),
  '-': map => map.setZoom(map.getZoom()! - 1),
};

/** Dragging, wheel, double click and keys; clicks that hit nothing on the map are the map's own. */
export function followGestures(map: Map, root: HTMLElement, options: () => MapOptions): void {
  const pixelOf = ({ clientX, clientY }: MouseEvent) => {
    const { left, top } = root.getBoundingClientRect();
    return { x: clientX - left, y: clientY - top };
  };
  // Buttons, markers and info windows lie inside the root too, and what happens on them is not the
  // ground's.
  const isOnGround = ({ target }: Event) => target instanceof Element && !target.closest('button, .demo-map-marker, .demo-map-window');
  let last: { x: number; y: number } | undefined;
  let isDragged = false;

  root.addEventListener('pointerdown', event => {
    root.classList.toggle('is-greedy', options().gestureHandling === 'greedy');
    isDragged = false;
    if (event.button === 0 && isOnGround(event) && options().gestureHandling !== 'none') last = pixelOf(event);
  });
  root.addEventListener('pointermove', event => {
    if (!last) return;
    const now = pixelOf(event);
    const move = { x: last.x - now.x, y: last.y - now.y };
    // Until the threshold is passed, last stays at the press, so small moves add up: 2 px and 2 px
    // more in the same direction start a drag.
    if (!isDragged && Math.hypot(move.x, move.y) < DRAG_PX) return;
    if (!isDragged) {
      isDragged = true;
      // Capture keeps the moves coming when the pointer leaves the root.
      root.setPointerCapture(event.pointerId);
      root.classList.add('is-dragged');
      map.emit('dragstart');
    }
    last = now;
    map.panBy(move.x, move.y);
    map.emit('drag');
  });
  const end = () => {
    last = undefined;
    root.classList.remove('is-dragged');
    if (isDragged) map.emit('dragend');
  };
  root.addEventListener('pointerup', end);
  root.addEventListener('pointercancel', end);

  root.addEventListener('click', event => {
    if (!isDragged && isOnGround(event)) map.emit('click', { latLng: map.positionAt(pixelOf(event)), domEvent: event, stop: () => event.stopPropagation() });
  });
  root.addEventListener('dblclick', event => {
    if (isOnGround(event)) map.setZoom(map.getZoom()! + 1, pixelOf(event));
  });

  let lastWheel = 0;
  root.addEventListener(
    'wheel',
    event => {
      const isMeant = options().gestureHandling === 'greedy' || event.ctrlKey || event.metaKey;
      if (options().scrollwheel === false || !isMeant) return;
      // Comes before the pause check, so that wheel events skipped there don't scroll or zoom the
      // page instead.
      event.preventDefault();
      if (event.timeStamp - lastWheel < WHEEL_PAUSE_MS) return;
      lastWheel = event.timeStamp;
      // The sign makes each accepted event one step, whatever the size of its delta.
      map.setZoom(map.getZoom()! - Math.sign(event.deltaY), pixelOf(event));
    },
    { passive: false },
  );
  root.addEventListener('keydown', event => {
    // Keys pressed while something inside the root has the focus are left to it.
    if (event.target !== root || !KEYS[event.key]) return;
    event.preventDefault();
    KEYS[event.key]!(map);
  });
}
