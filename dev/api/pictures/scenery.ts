/** Pictures that show no product: logos, card brands and makers' names. */
import { escape } from './bottle.ts';

const PALETTES = [
  ['#6d1f2f', '#c9a227'],
  ['#0e6e6e', '#f2c14e'],
  ['#1d3557', '#e76f51'],
  ['#3d405b', '#81b29a'],
] as const;

export function drawLogo(name: string, isForDark: boolean): string {
  const ink = isForDark ? '#ffffff' : '#2b1a1d';
  const width = 96 + 14 * name.length;
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${width} 80" width="${width}" height="80"><path d="M24 12H56C58 34 52 46 42 47V64H52V68H28V64H38V47C28 46 22 34 24 12Z" fill="#6d1f2f"/><text x="72" y="50" font-family="Georgia,serif" font-size="28" fill="${ink}">${escape(name)}</text></svg>`;
}

/** A store on a map. */
export function drawPin(color: string): string {
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 32 32" width="32" height="32"><path d="M16 31C9 22 5 17 5 12a11 11 0 0 1 22 0c0 5-4 10-11 19Z" fill="${color}" stroke="#fff" stroke-width="1.5"/><circle cx="16" cy="12" r="4" fill="#fff"/></svg>`;
}

export function drawCardBrand(name: string): string {
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 64 40" width="64" height="40"><rect width="64" height="40" rx="5" fill="#1d3557"/><text x="32" y="24" font-family="Arial,sans-serif" font-size="${name.length > 6 ? 9 : 13}" font-weight="700" text-anchor="middle" fill="#fff">${escape(name)}</text></svg>`;
}

/** Looks like a barcode; no scanner reads it. */
export function drawBarcode(code: string): string {
  const bars = [...code.repeat(6)].map((digit, index) => `<rect x="${20 + index * 8}" y="10" width="${1 + (Number(digit) % 4) * 1.5}" height="70"/>`);
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${40 + bars.length * 8} 104" width="320"><rect width="100%" height="100%" fill="#fff"/>${bars.join('')}<text x="50%" y="98" font-family="monospace" font-size="14" text-anchor="middle">${escape(code)}</text></svg>`;
}

/** A maker's name as it would stand on its letters. */
export function drawBrand(name: string): string {
  const [dark, bright] = PALETTES[[...name].reduce((sum, letter) => sum + letter.charCodeAt(0), 0) % PALETTES.length]!;
  const size = Math.min(34, 500 / name.length);
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 320 120" width="320" height="120"><rect width="100%" height="100%" fill="#fff"/><path d="M160 20L170 32L160 44L150 32Z" fill="${bright}"/><path d="M70 32H140M180 32H250" stroke="${dark}" stroke-opacity=".35"/><text x="160" y="82" font-family="Georgia,serif" font-size="${size}" text-anchor="middle" fill="${dark}">${escape(name)}</text></svg>`;
}
