/** A map's colours: ours, changed by the style rules of whoever made the map. */

export interface StyleRule {
  featureType?: string;
  elementType?: string;
  stylers?: Record<string, string | number>[];
}

export type Feature = 'landscape' | 'water' | 'poi.park' | 'road.highway' | 'road.arterial' | 'road.local' | 'administrative';
type Part = 'geometry.fill' | 'geometry.stroke' | 'labels.text.fill' | 'labels.text.stroke';

/**
 * Channels run from 0 to 255 and may hold fractions while a colour is being mixed; css rounds them
 * at the end.
 */
type Colour = [red: number, green: number, blue: number];

const OURS: Record<string, Colour> = {
  landscape: [240, 237, 230],
  water: [170, 211, 223],
  'poi.park': [205, 230, 196],
  'road.highway': [252, 226, 158],
  'road.arterial': [255, 255, 255],
  'road.local': [255, 255, 255],
  'labels.text.fill': [84, 88, 94],
  'labels.text.stroke': [255, 255, 255],
};

export type Palette = (feature: Feature, part?: Part) => string | undefined;

/**
 * Works out a colour at the first question and keeps it, so a later change to the rules doesn't
 * reach colours already asked for. The test is has, not get, because undefined is an answer too:
 * the feature is hidden.
 */
export function paletteOf(rules: readonly StyleRule[]): Palette {
  const known = new Map<string, string | undefined>();
  return (feature, part = 'geometry.fill') => {
    const key = `${feature} ${part}`;
    if (!known.has(key)) known.set(key, colourOf(feature, part, rules));
    return known.get(key);
  };
}

/** A road's edge: a shade of its ground, so that white roads show on a light one. */
export function shade(colour: string, by: number): string {
  return css(mix((/\d+/g[Symbol.match](colour) ?? []).map(Number) as Colour, [0, 0, 0], by));
}

function colourOf(feature: Feature, part: Part, rules: readonly StyleRule[]): string | undefined {
  // The part is tried first, so label text has one colour whatever its feature. 'geometry.fill'
  // isn't in the table and falls through to the feature; 'administrative' has no entry either and
  // ends at the landscape colour.
  let colour = OURS[part] ?? OURS[feature] ?? OURS['landscape']!;
  let isVisible = true;
  for (const { featureType = 'all', elementType = 'all', stylers = [] } of rules) {
    if (!covers(featureType, feature) || !covers(elementType, part)) continue;
    for (const { color, lightness, saturation, visibility } of stylers) {
      if (color !== undefined) colour = read(String(color)) ?? colour;
      // Lightness moves each channel towards white or, below zero, towards black: 20 takes 240 to
      // 240 + 15 * 0.2 = 243. Rules build on the colour reached so far, so their order matters.
      if (lightness !== undefined) colour = mix(colour, Number(lightness) < 0 ? [0, 0, 0] : [255, 255, 255], Math.min(Math.abs(Number(lightness)) / 100, 1));
      if (saturation !== undefined && Number(saturation) < 0) colour = mix(colour, grey(colour), -Number(saturation) / 100);
      // A later rule with a visibility other than 'off' shows the feature again.
      if (visibility !== undefined) isVisible = visibility !== 'off';
    }
  }
  return isVisible ? css(colour) : undefined;
}

/** "road" covers "road.highway". */
function covers(rule: string, name: string): boolean {
  // The dot stops "road" from covering a name that merely begins with those letters.
  return rule === 'all' || name === rule || name.startsWith(`${rule}.`);
}

function read(colour: string): Colour | undefined {
  const parts = /^#(..)(..)(..)$/.exec(colour)?.slice(1);
  return parts?.map(part => parseInt(part, 16)) as Colour | undefined;
}

function mix(colour: Colour, other: Colour, share: number): Colour {
  return colour.map((value, index) => value + (other[index]! - value) * share) as Colour;
}

function grey([red, green, blue]: Colour): Colour {
  const light = 0.3 * red + 0.59 * green + 0.11 * blue;
  return [light, light, light];
}

function css(colour: Colour): string {
  return `rgb(${colour.map(Math.round).join(' ')})`;
}
