/** Pictures that show no product: logos, card brands, banners of the store front, events, clubs and recipes. */
import { escape } from './bottle.ts';

const PALETTES = [
  ['#6d1f2f', '#c9a227', '#f7f1e8'],
  ['#0e6e6e', '#f2c14e', '#eef6f5'],
  ['#1d3557', '#e76f51', '#f1faee'],
  ['#3d405b', '#81b29a', '#f4f1de'],
] as const;

export function drawLogo(name: string, isForDark: boolean): string {
  const ink = isForDark ? '#ffffff' : '#2b1a1d';
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 320 80" width="320" height="80"><path d="M24 12H56C58 34 52 46 42 47V64H52V68H28V64H38V47C28 46 22 34 24 12Z" fill="#6d1f2f"/><text x="72" y="50" font-family="Georgia,serif" font-size="28" fill="${ink}">${escape(name)}</text></svg>`;
}

export function drawCardBrand(name: string): string {
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 64 40" width="64" height="40"><rect width="64" height="40" rx="5" fill="#1d3557"/><text x="32" y="24" font-family="Arial,sans-serif" font-size="${name.length > 6 ? 9 : 13}" font-weight="700" text-anchor="middle" fill="#fff">${escape(name)}</text></svg>`;
}

/** Looks like a barcode; no scanner reads it. */
export function drawBarcode(code: string): string {
  const bars = [...code.repeat(6)].map((digit, index) => `<rect x="${20 + index * 8}" y="10" width="${1 + (Number(digit) % 4) * 1.5}" height="70"/>`);
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${40 + bars.length * 8} 104" width="320"><rect width="100%" height="100%" fill="#fff"/>${bars.join('')}<text x="50%" y="98" font-family="monospace" font-size="14" text-anchor="middle">${escape(code)}</text></svg>`;
}

/** Hills, a sun and a title; the title chooses the colours. */
export function drawBanner(title: string, width: number, height: number): string {
  const [dark, bright, light] = PALETTES[[...title].reduce((sum, letter) => sum + letter.charCodeAt(0), 0) % PALETTES.length]!;
  const size = Math.min(height * 0.2, (width * 0.62) / Math.max(title.length * 0.5, 1));
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${width} ${height}" width="${width}" height="${height}">
    <rect width="100%" height="100%" fill="${light}"/><circle cx="${width * 0.8}" cy="${height * 0.4}" r="${height * 0.2}" fill="${bright}"/>
    <path d="M0 ${height * 0.82}Q${width * 0.3} ${height * 0.5} ${width * 0.62} ${height * 0.78}T${width} ${height * 0.62}V${height}H0Z" fill="${dark}" opacity=".55"/>
    <path d="M0 ${height * 0.9}Q${width * 0.4} ${height * 0.7} ${width} ${height * 0.88}V${height}H0Z" fill="${dark}"/>
    <text x="${width * 0.06}" y="${height * 0.45}" font-family="Georgia,serif" font-size="${size.toFixed(1)}" font-weight="700" fill="${dark}">${escape(title)}</text></svg>`;
}
