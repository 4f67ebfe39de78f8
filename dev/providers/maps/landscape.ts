/** Draws the ground under the markers: land, water, parks, streets and their names. */
import { shade, type Palette } from './colors.ts';
import { metresPerPixel, project, type Pixel, type Point } from './geometry.ts';
import { AVENUES, HIGHWAYS, ISLANDS, MANHATTAN, NAMES, PARKS, PONDS, WATER_NAMES, WATERS } from './new_york.ts';

export interface View {
  center: Point;
  zoom: number;
  width: number;
  height: number;
}

interface Grid {
  /** Clockwise from north, in degrees. */
  bearing: number;
  /** Metres from one street to the next, and from one avenue to the next. */
  blocks: [number, number];
}

const MANHATTAN_GRID: Grid = { bearing: 29, blocks: [80, 265] };
const OTHER_GRID: Grid = { bearing: 33, blocks: [95, 240] };
/**
 * Both street grids are counted from this point, so their lines keep their place on the ground
 * when the view moves.
 */
const GRID_ANCHOR: Point = { lat: 40.764, lng: -73.973 };
const AVENUES_FROM_ZOOM = 12.5;
const STREETS_FROM_ZOOM = 14.5;

/**
 * The view's centre lands at width / 2, height / 2; everything else is offset from it in world
 * pixels at the same zoom.
 */
export function placeOf(point: Point, { center, zoom, width, height }: View): Pixel {
  const [at, middle] = [project(point, zoom), project(center, zoom)];
  return { x: at.x - middle.x + width / 2, y: at.y - middle.y + height / 2 };
}

/**
 * Paints from the bottom up, each layer covering the ones before. Streets of the general grid run
 * over the whole canvas, and the water then hides those that would cross it. Islands are laid on
 * the water again, and the main roads and names come last.
 */
export function drawLandscape(context: CanvasRenderingContext2D, view: View, palette: Palette): void {
  const land = palette('landscape') ?? '#f5f3ee';
  const water = palette('water');
  const area = (points: readonly Point[]) => trace(points, view, true);

  fill(context, land);
  drawStreets(context, view, OTHER_GRID, land, palette);
  for (const park of PARKS) fill(context, palette('poi.park'), outline(park, view));
  for (const body of WATERS) fill(context, water, area(body));
  for (const island of ISLANDS) {
    context.save();
    // Holds until restore, so that the streets and parks drawn next end at the shore.
    context.clip(area(island));
    fill(context, land);
    if (island === MANHATTAN) drawStreets(context, view, MANHATTAN_GRID, land, palette);
    // The island's land has just covered the parks painted earlier.
    for (const park of PARKS) fill(context, palette('poi.park'), outline(park, view));
    context.restore();
  }
  // After the islands, whose land and parks would cover the ponds.
  for (const pond of PONDS) fill(context, water, area(pond));
  drawRoads(context, view, AVENUES, palette('road.arterial'), 9, land);
  drawRoads(context, view, HIGHWAYS, palette('road.highway'), 14, land);
  drawNames(context, view, palette);
}

/** Parks have corners. */
function outline(points: readonly Point[], view: View): Path2D {
  const path = new Path2D();
  for (const point of points) {
    const { x, y } = placeOf(point, view);
    // On an empty path the first lineTo only sets the starting point.
    path.lineTo(x, y);
  }
  path.closePath();
  return path;
}

/** Rounds the corners: shores and roads have none. */
function trace(points: readonly Point[], view: View, isClosed: boolean): Path2D {
  const path = new Path2D();
  const corners = points.map(point => placeOf(point, view));
  // The curves run from the middle of one side to the middle of the next, with the corner between
  // as control point. The remainder joins the last corner to the first.
  const half = (index: number) => {
    const [one, next] = [corners[index]!, corners[(index + 1) % corners.length]!];
    return [(one.x + next.x) / 2, (one.y + next.y) / 2] as const;
  };
  if (isClosed) path.moveTo(...half(corners.length - 1));
  else path.moveTo(corners[0]!.x, corners[0]!.y);
  const last = isClosed ? corners.length : corners.length - 1;
  // An open line of three corners gets two curves, the second ending halfway between the last two
  // corners; the lineTo below adds the rest.
  for (let index = 0; index < last; index++) path.quadraticCurveTo(corners[index]!.x, corners[index]!.y, ...half(index));
  if (!isClosed) path.lineTo(corners[last]!.x, corners[last]!.y);
  return path;
}

function fill(context: CanvasRenderingContext2D, colour: string | undefined, path?: Path2D): void {
  // No colour means that the style rules hide the feature: what lies beneath stays visible.
  if (!colour) return;
  context.fillStyle = colour;
  if (path) context.fill(path);
  else context.fillRect(0, 0, context.canvas.width, context.canvas.height);
}

/** A road as wide as it is, but never too thin to see: its edge first, then its surface. */
function drawRoads(context: CanvasRenderingContext2D, view: View, roads: readonly Point[][], colour: string | undefined, metres: number, land: string): void {
  if (!colour) return;
  // Twice the metres given, in pixels, with a lower limit. At zoom 16 near latitude 40.76 a pixel
  // is about 1.81 metres, so 9 metres give 18 / 1.81, about 10 px.
  const width = Math.max((metres * 2) / metresPerPixel(view.center.lat, view.zoom), view.zoom > 11 ? 2.5 : 1.2);
  const paths = roads.map(road => trace(road, view, false));
  context.lineJoin = context.lineCap = 'round';
  // All edges are drawn before any surface, so that no edge cuts across a crossing. The extra 1.6
  // px show as 0.8 on either side.
  for (const [style, extra] of [[shade(land, 0.12), 1.6] as const, [colour, 0] as const]) {
    context.strokeStyle = style;
    context.lineWidth = width + extra;
    for (const path of paths) context.stroke(path);
  }
}

function drawStreets(context: CanvasRenderingContext2D, view: View, { bearing, blocks }: Grid, land: string, palette: Palette): void {
  const colour = palette('road.local');
  if (view.zoom < AVENUES_FROM_ZOOM || !colour) return;
  const scale = metresPerPixel(view.center.lat, view.zoom);
  const anchor = placeOf(GRID_ANCHOR, view);
  const angle = (bearing * Math.PI) / 180;
  // Canvas y grows downwards, hence the minus: bearing 0 gives 0, -1, straight up. The other
  // direction is a quarter turn clockwise from it.
  const along = { x: Math.sin(angle), y: -Math.cos(angle) };
  const across = { x: Math.cos(angle), y: Math.sin(angle) };
  const lines = new Path2D();
  // Streets run across and follow each other along the bearing; avenues do the opposite. Closer
  // than this zoom the streets are added, further out there are avenues alone.
  if (view.zoom >= STREETS_FROM_ZOOM) addParallels(lines, view, anchor, across, along, blocks[0] / scale);
  addParallels(lines, view, anchor, along, across, blocks[1] / scale);
  const width = Math.max(9 / scale, 1);
  for (const [style, extra] of [[shade(land, 0.1), 1.4] as const, [colour, 0] as const]) {
    context.strokeStyle = style;
    context.lineWidth = width + extra;
    context.stroke(lines);
  }
}

/** Lines in one direction, as many as cross the view. */
function addParallels(lines: Path2D, { width, height }: View, anchor: Pixel, direction: Pixel, normal: Pixel, spacing: number): void {
  // Half the diagonal reaches every corner of the view from its middle, whatever the angle of the
  // lines.
  const reach = Math.hypot(width, height) / 2;
  const middle = { x: width / 2 - anchor.x, y: height / 2 - anchor.y };
  // How far the view's middle lies from the anchor, measured across the lines and, next, along
  // them.
  const offset = middle.x * normal.x + middle.y * normal.y;
  const position = middle.x * direction.x + middle.y * direction.y;
  // Lines sit at whole multiples of the spacing from the anchor. With offset 100, reach 500 and
  // spacing 80 the count runs from -5 to 7.
  for (let line = Math.ceil((offset - reach) / spacing); line * spacing < offset + reach; line++) {
    const start = { x: anchor.x + normal.x * line * spacing, y: anchor.y + normal.y * line * spacing };
    lines.moveTo(start.x + direction.x * (position - reach), start.y + direction.y * (position - reach));
    lines.lineTo(start.x + direction.x * (position + reach), start.y + direction.y * (position + reach));
  }
}

function drawNames(context: CanvasRenderingContext2D, view: View, palette: Palette): void {
  const colour = palette('administrative', 'labels.text.fill');
  if (!colour) return;
  context.textAlign = 'center';
  context.lineJoin = 'round';
  // Hidden outlines leave the letters themselves in place.
  context.strokeStyle = palette('administrative', 'labels.text.stroke') ?? 'transparent';
  context.lineWidth = 3;
  const write = (names: typeof NAMES, font: string, opacity: number) => {
    context.font = font;
    context.globalAlpha = opacity;
    context.fillStyle = colour;
    for (const [name, lat, lng, from] of names) {
      // The fourth value of a name is the zoom from which it is shown.
      if (view.zoom < from) continue;
      const { x, y } = placeOf({ lat, lng }, view);
      // The outline goes first, or it would cover part of the letters.
      context.strokeText(name, x, y);
      context.fillText(name, x, y);
    }
    // Put back to full, so that the opacity of the water names doesn't carry over to later
    // drawing.
    context.globalAlpha = 1;
  };
  write(WATER_NAMES, 'italic 12px system-ui, sans-serif', 0.7);
  write(NAMES, '500 12px system-ui, sans-serif', 1);
}
