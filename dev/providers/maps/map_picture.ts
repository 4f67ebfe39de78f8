/** The map as a picture: the same water, parks and roads, and a marker in the middle. */
import { type Point } from './geometry.ts';
import { placeOf, type View } from './landscape.ts';
import { AVENUES, HIGHWAYS, ISLANDS, PARKS, PONDS, WATERS } from './new_york.ts';

/** Takes the parameters of the real service: `center=40.75,-73.98`, `size=175x150`, `zoom=17`. */
export function drawMapPicture({ center = '', size = '', zoom = '' }: Readonly<Record<string, string>>): string {
  const [lat = 0, lng = 0] = center.split(',').map(Number);
  const [width = 300, height = 150] = size.split('x').map(Number);
  const view: View = { center: { lat, lng }, zoom: Number(zoom) || 15, width, height };
  const areas = (all: readonly (readonly Point[])[], colour: string) => all.map(points => `<path fill="${colour}" d="${lineOf(points, view)}Z"/>`).join('');
  const roads = (all: readonly (readonly Point[])[], colour: string, thickness: number) =>
    all.map(points => `<path fill="none" stroke="${colour}" stroke-width="${thickness}" d="${lineOf(points, view)}"/>`).join('');
  return `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="0 0 ${width} ${height}">
    <defs><pattern id="blocks" width="150" height="56" patternUnits="userSpaceOnUse" patternTransform="rotate(29)">
      <path d="M0 0H150M0 0V56" stroke="#fff" stroke-width="14"/></pattern></defs>
    <rect width="100%" height="100%" fill="#f5f3ee"/>
    ${areas(WATERS, '#a9cfe0')}${areas(ISLANDS, '#f5f3ee')}<rect width="100%" height="100%" fill="url(#blocks)"/>
    ${areas(PARKS, '#cfe5c6')}${areas(PONDS, '#a9cfe0')}${roads(AVENUES, '#fff', 16)}${roads(HIGHWAYS, '#f6d58a', 14)}
    <path transform="translate(${width / 2} ${height / 2})" d="M0 0C-4-12-12-16-12-25a12 12 0 1 1 24 0C12-16 4-12 0 0Z" fill="#d93025" stroke="#fff" stroke-width="1.5"/>
    <circle cx="${width / 2}" cy="${height / 2 - 25}" r="4.5" fill="#fff"/>
  </svg>`;
}

function lineOf(points: readonly Point[], view: View): string {
  const corners = points.map(point => placeOf(point, view));
  return `M${corners.map(({ x, y }) => `${x.toFixed(1)} ${y.toFixed(1)}`).join('L')}`;
}
