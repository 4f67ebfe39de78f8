/** Drawings that stand for products without a picture: `images/default_<kind>_image.svg` on the widget host. */

const GLASS = '#b8aea2';
const LABEL = '#e6dfd5';
const DARK = '#9c9185';

const shape = (path: string, fill = GLASS) => `<path fill="${fill}" d="${path}"/>`;
const label = (x: number, y: number, width: number, height: number) => `<rect x="${x}" y="${y}" width="${width}" height="${height}" rx="2" fill="${LABEL}"/>`;
const cap = (x: number, y: number, width: number, height: number) => `<rect x="${x}" y="${y}" width="${width}" height="${height}" rx="3" fill="${DARK}"/>`;

/** All stand on the ground line of a field of 200 by 400. */
const SHAPES = {
  tallBottle:
    shape('M86 20h28v92c0 22 28 26 28 62v206c0 6-4 10-10 10H68c-6 0-10-4-10-10V174c0-36 28-40 28-62Z') + cap(84, 10, 32, 56) + label(58, 222, 84, 100),
  slopedBottle:
    shape('M87 20h26v82c0 40 35 62 35 108v170c0 6-4 10-10 10H62c-6 0-10-4-10-10V210c0-46 35-68 35-108Z') + cap(85, 10, 30, 56) + label(52, 244, 96, 86),
  sparklingBottle:
    shape('M88 24h24v70c0 42 38 66 38 116v170c0 6-4 10-10 10H60c-6 0-10-4-10-10V210c0-50 38-74 38-116Z') + cap(82, 8, 36, 88) + label(50, 240, 100, 80),
  roundBottle:
    shape('M84 60h32v50c0 14 36 18 36 50v220c0 6-4 10-10 10H58c-6 0-10-4-10-10V160c0-32 36-36 36-50Z') + cap(80, 30, 40, 44) + label(48, 204, 104, 116),
  squareBottle:
    shape('M82 92h36v34h32c8 0 12 4 12 12v240c0 8-4 12-12 12H50c-8 0-12-4-12-12V138c0-8 4-12 12-12h32Z') + cap(78, 58, 44, 46) + label(38, 196, 124, 116),
  decanter:
    shape('M86 90h28v52c34 14 64 56 64 122 0 62-26 126-42 126H64c-16 0-42-64-42-126 0-66 30-108 64-122Z') + cap(78, 52, 44, 48) + label(56, 236, 88, 72),
  beerBottle: shape('M88 60h24v78c0 26 24 34 24 64v178c0 6-4 10-10 10H74c-6 0-10-4-10-10V202c0-30 24-38 24-64Z') + cap(84, 46, 32, 18) + label(64, 236, 72, 90),
  waterBottle:
    shape('M86 70h28v26c0 20 30 26 30 56v228c0 6-4 10-10 10H66c-6 0-10-4-10-10V152c0-30 30-36 30-56Z') + cap(80, 44, 40, 30) + label(56, 198, 88, 70),
  can: shape('M56 130h88l12 22v214l-12 24H56l-12-24V152Z') + cap(56, 122, 88, 12) + label(44, 196, 112, 110),
  keg:
    shape('M36 120h128c10 0 14 8 14 16v238c0 8-4 16-14 16H36c-10 0-14-8-14-16V136c0-8 4-16 14-16Z') +
    cap(16, 176, 168, 12) +
    cap(16, 320, 168, 12) +
    cap(82, 100, 36, 20),
  cigar: shape('M16 258h156c10 0 16 8 16 18s-6 18-16 18H16c-6 0-8-8-8-18s2-18 8-18Z') + label(116, 258, 26, 36) + cap(8, 258, 12, 36),
  pack: shape('M48 170h104v212c0 5-3 8-8 8H56c-5 0-8-3-8-8Z') + cap(48, 134, 104, 42) + label(66, 224, 68, 78),
  lighter: shape('M62 220h76v162c0 5-3 8-8 8H70c-5 0-8-3-8-8Z') + cap(68, 176, 50, 40) + cap(122, 190, 16, 26),
  glass:
    shape('M50 96h100c12 70-2 126-42 134v128c26 2 40 10 40 18v8H52v-8c0-8 14-16 40-18V230c-40-8-54-64-42-134Z') +
    shape('M47 150h106c0 44-16 70-53 70s-53-26-53-70Z', DARK),
  bag:
    shape('M38 130l14 12 16-12 16 12 16-12 16 12 16-12 16 12 14-12 10 130-10 130-14-12-16 12-16-12-16 12-16-12-16 12-16-12-14 12-10-130Z') +
    label(60, 206, 80, 92),
};

type Shape = keyof typeof SHAPES;

const KINDS: Record<Shape, string> = {
  tallBottle: 'blend dessert fortified port product red sake vermouth wine',
  slopedBottle: 'rose white',
  sparklingBottle: 'sparkling',
  roundBottle: 'gin grappa liqueur rum spirits vodka',
  squareBottle: 'bourbon mezcal scotch tequila whiskey',
  decanter: 'brandy cognac vsop',
  beerBottle: 'beer cider',
  waterBottle: 'mixers water',
  can: 'can soft_drinks',
  keg: 'keg',
  cigar: 'cigar cigars',
  pack: 'cigarette tobacco',
  lighter: 'lighter',
  glass: 'glassware',
  bag: 'snacks',
};

/** File name -> drawing. The picture of a combo pack is a PNG and lies beside this file. */
export function defaultPictures(): Map<string, string> {
  const files = (Object.keys(KINDS) as Shape[]).flatMap(name =>
    KINDS[name]
      .split(' ')
      .map(kind => [`default_${kind}_image.svg`, `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 200 400">${SHAPES[name]}</svg>`] as const),
  );
  return new Map(files);
}
