/** Draws a bottle, can or gift from its shape, its colours and the text on its label. */
export type Shape = 'bordeaux' | 'burgundy' | 'flute' | 'sparkling' | 'squat' | 'spirit' | 'square' | 'longneck' | 'can' | 'slimcan' | 'card' | 'box';

export interface Look {
  shape: Shape;
  /** Colours of the glass or can, of the label, its text and its ornaments. */
  glass: string;
  label: string;
  ink: string;
  accent: string;
}

export interface LabelText {
  title: string;
  subtitle: string;
  small: string;
}

/** Distances from the axis and from the top; the left side mirrors the right one. */
interface Silhouette {
  height: number;
  halfWidth: number;
  /** The right side from top to bottom: a start, then curves as two control points and an end. */
  start: [number, number];
  curves: [number, number, number, number, number, number][];
  label: { top: number; bottom: number };
  /** What closes the bottle reaches down to here. */
  closure?: { kind: 'foil' | 'cork' | 'crown'; bottom: number };
}

const line = (x: number, fromY: number, toY: number): Silhouette['curves'][number] => [x, fromY, x, toY, x, toY];

const SILHOUETTES: Record<Exclude<Shape, 'card' | 'box'>, Silhouette> = {
  bordeaux: {
    height: 700,
    halfWidth: 88,
    start: [31, 8],
    curves: [line(31, 8, 178), [31, 222, 88, 208, 88, 282], line(88, 282, 676), [88, 692, 80, 696, 66, 696]],
    label: { top: 370, bottom: 610 },
    closure: { kind: 'foil', bottom: 132 },
  },
  burgundy: {
    height: 690,
    halfWidth: 95,
    start: [31, 8],
    curves: [line(31, 8, 140), [34, 262, 95, 262, 95, 402], line(95, 402, 664), [95, 681, 86, 686, 70, 686]],
    label: { top: 414, bottom: 620 },
    closure: { kind: 'foil', bottom: 122 },
  },
  flute: {
    height: 740,
    halfWidth: 78,
    start: [29, 8],
    curves: [line(29, 8, 120), [32, 300, 78, 330, 78, 490], line(78, 490, 716), [78, 732, 70, 736, 58, 736]],
    label: { top: 486, bottom: 670 },
    closure: { kind: 'foil', bottom: 138 },
  },
  sparkling: {
    height: 700,
    halfWidth: 97,
    start: [30, 12],
    curves: [[40, 14, 40, 40, 33, 54], line(33, 54, 130), [38, 270, 97, 270, 97, 410], line(97, 410, 674), [97, 692, 86, 696, 70, 696]],
    label: { top: 424, bottom: 616 },
    closure: { kind: 'foil', bottom: 226 },
  },
  squat: {
    height: 540,
    halfWidth: 112,
    start: [34, 8],
    curves: [line(34, 8, 112), [34, 158, 112, 132, 112, 214], line(112, 214, 506), [112, 530, 100, 536, 84, 536]],
    label: { top: 252, bottom: 462 },
    closure: { kind: 'cork', bottom: 66 },
  },
  spirit: {
    height: 660,
    halfWidth: 84,
    start: [28, 8],
    curves: [line(28, 8, 168), [28, 214, 84, 196, 84, 262], line(84, 262, 632), [84, 650, 76, 656, 62, 656]],
    label: { top: 320, bottom: 560 },
    closure: { kind: 'cork', bottom: 78 },
  },
  square: {
    height: 560,
    halfWidth: 102,
    start: [32, 8],
    curves: [line(32, 8, 128), [32, 152, 102, 140, 102, 176], line(102, 176, 536), [102, 552, 96, 556, 84, 556]],
    label: { top: 226, bottom: 470 },
    closure: { kind: 'cork', bottom: 74 },
  },
  longneck: {
    height: 600,
    halfWidth: 66,
    start: [25, 10],
    curves: [[26, 90, 28, 150, 31, 200], [36, 282, 66, 280, 66, 356], line(66, 356, 574), [66, 592, 58, 596, 48, 596]],
    label: { top: 376, bottom: 536 },
    closure: { kind: 'crown', bottom: 30 },
  },
  can: {
    height: 440,
    halfWidth: 92,
    start: [76, 10],
    curves: [[78, 22, 92, 30, 92, 50], line(92, 50, 392), [92, 414, 78, 420, 76, 432]],
    label: { top: 44, bottom: 398 },
  },
  slimcan: {
    height: 470,
    halfWidth: 76,
    start: [62, 10],
    curves: [[64, 22, 76, 30, 76, 50], line(76, 50, 422), [76, 444, 64, 450, 62, 462]],
    label: { top: 44, bottom: 428 },
  },
};

const MARGIN = 10;
const NO_BREAK = '\u00a0';

/** `size` is the picture's longer side in pixels; it scales to any other without loss. */
export function drawProduct(look: Look, text: LabelText, size: number): string {
  if (look.shape === 'card') return svg(320, 210, size, giftCard(look, text));
  if (look.shape === 'box') return svg(300, 300, size, giftBox(look));
  const form = SILHOUETTES[look.shape];
  const isCan = form.closure === undefined;
  const outline = mirrored(form);
  const content = `
    <defs>
      <clipPath id="form"><path d="${outline}"/></clipPath>
      <linearGradient id="shade">
        <stop offset="0" stop-opacity=".5"/><stop offset=".12" stop-opacity=".12"/><stop offset=".2" stop-color="#fff" stop-opacity=".5"/>
        <stop offset=".27" stop-color="#fff" stop-opacity=".1"/><stop offset=".62" stop-opacity="0"/><stop offset=".9" stop-opacity=".28"/><stop offset="1" stop-opacity=".55"/>
      </linearGradient>
    </defs>
    <ellipse cx="0" cy="${form.height - 2}" rx="${form.halfWidth * 0.92}" ry="7" opacity=".22"/>
    <g clip-path="url(#form)">
      <path d="${outline}" fill="${look.glass}"/>
      ${label(form, look, text, isCan)}
      ${isCan ? rims(form) : closure(form, look)}
      <path d="${outline}" fill="url(#shade)" opacity="${isCan ? 0.75 : 0.9}"/>
    </g>`;
  return svg(2 * (form.halfWidth + MARGIN), form.height + MARGIN, size, `<g transform="translate(${form.halfWidth + MARGIN} 0)">${content}</g>`);
}

function svg(width: number, height: number, longerSide: number, content: string): string {
  const scale = longerSide / Math.max(width, height);
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${width} ${height}" width="${Math.round(width * scale)}" height="${Math.round(height * scale)}">${content.replace(/\n\s*/g, '')}</svg>`;
}

function mirrored({ start, curves }: Silhouette): string {
  const ends = [start, ...curves.map(([, , , , x, y]) => [x, y])];
  const right = curves.map(curve => `C${curve.join(' ')}`);
  const left = curves.map(([x1, y1, x2, y2], index) => `C${-x2} ${y2} ${-x1} ${y1} ${-ends[index]![0]!} ${ends[index]![1]}`).reverse();
  const [bottomX, bottomY] = ends.at(-1)!;
  return `M${start.join(' ')}${right.join('')}L${-bottomX!} ${bottomY}${left.join('')}Z`;
}

function label({ halfWidth, label: { top, bottom } }: Silhouette, { label: paper, ink, accent }: Look, text: LabelText, isCan: boolean): string {
  const bend = isCan ? 0 : 14;
  const room = halfWidth * (isCan ? 1.5 : 1.62);
  const title = lines(text.title, room, 30);
  const subtitle = lines(text.subtitle, room, 15);
  const radius = Math.min(26, (bottom - top) * 0.12);
  const blocks: Block[] = [
    { height: radius * 2 + 6, draw: y => ornament(y + radius, radius, accent, paper, text.title) },
    { height: heightOf(title), draw: y => rows(title, y, ink, 'font-weight="700"') },
    { height: heightOf(subtitle) + 6, draw: y => rows(subtitle, y + 6, accent, 'font-style="italic"') },
  ];
  return `
    <path d="M${halfWidth} ${top}Q0 ${top + bend} ${-halfWidth} ${top}V${bottom}Q0 ${bottom + bend} ${halfWidth} ${bottom}Z" fill="${paper}"/>
    <path d="M${halfWidth} ${top + 9}Q0 ${top + 9 + bend} ${-halfWidth} ${top + 9}M${halfWidth} ${bottom - 9}Q0 ${bottom - 9 + bend} ${-halfWidth} ${bottom - 9}" fill="none" stroke="${accent}" stroke-width="2.5"/>
    ${stacked(blocks, top + 18 + bend / 2, bottom - 30)}
    ${rows(lines(text.small.toUpperCase().replaceAll(' ', NO_BREAK), room * 0.85, 10), bottom - 28 + bend / 2, ink, 'letter-spacing="1"')}`;
}

interface Block {
  height: number;
  draw: (top: number) => string;
}

/** Centres the blocks one below the other; a small label does without the first or the last. */
function stacked(blocks: Block[], top: number, bottom: number): string {
  const heightOfAll = (list: Block[]) => list.reduce((sum, block) => sum + block.height, 0);
  const choices = [blocks, blocks.slice(1), blocks.slice(1, 2)];
  const chosen = choices.find(list => heightOfAll(list) <= bottom - top) ?? choices[2]!;
  const start = top + (bottom - top - heightOfAll(chosen)) / 2;
  return chosen.map((block, index) => block.draw(start + heightOfAll(chosen.slice(0, index)))).join('');
}

interface Lines {
  rows: string[];
  size: number;
}

/** Breaks a text into at most three rows, in the largest type that fits. */
function lines(text: string, room: number, largest: number): Lines {
  const words = text.split(' ').filter(Boolean);
  for (let size = largest; ; size--) {
    const fits = (row: string) => row.length * size * 0.54 <= room;
    const rows: string[] = [];
    for (const word of words) {
      const joined = rows.length > 0 ? `${rows.at(-1)} ${word}` : word;
      if (rows.length > 0 && fits(joined)) rows[rows.length - 1] = joined;
      else rows.push(word);
    }
    if (size <= 7 || (rows.length <= 3 && rows.every(fits))) return { rows, size };
  }
}

const LINE_HEIGHT = 1.08;

function heightOf({ rows, size }: Lines): number {
  return rows.length * size * LINE_HEIGHT;
}

function rows({ rows, size }: Lines, top: number, fill: string, style: string): string {
  return rows
    .map(
      (row, index) =>
        `<text y="${(top + (index * LINE_HEIGHT + 0.85) * size).toFixed(1)}" font-family="Georgia,'Times New Roman',serif" font-size="${size}" text-anchor="middle" fill="${fill}" ${style}>${escape(row)}</text>`,
    )
    .join('');
}

/** One of four marks, always the same for a name. */
function ornament(y: number, r: number, color: string, paper: string, name: string): string {
  const marks = [
    `<circle r="${r}" fill="none" stroke="${color}" stroke-width="2.5"/><text y="${r * 0.42}" font-family="Georgia,serif" font-size="${r * 1.2}" text-anchor="middle" fill="${color}">${escape(name[0] ?? '')}</text>`,
    `<path d="M${-r * 1.5} ${r * 0.8}L${-r * 0.4} ${-r * 0.8}L${r * 0.2} ${r * 0.1}L${r * 0.6} ${-r * 0.4}L${r * 1.5} ${r * 0.8}Z" fill="${color}"/>`,
    `<circle r="${r * 0.55}" fill="${color}"/>${Array.from({ length: 12 }, (_, ray) => `<path d="M0 ${-r * 0.75}V${-r * 1.1}" stroke="${color}" stroke-width="2.5" transform="rotate(${ray * 30})"/>`).join('')}`,
    `<path d="M0 ${-r}L${r * 0.8} 0L0 ${r}L${-r * 0.8} 0Z" fill="${color}"/><path d="M0 ${-r * 0.5}L${r * 0.4} 0L0 ${r * 0.5}L${-r * 0.4} 0Z" fill="${paper}"/>`,
  ];
  const choice = [...name].reduce((sum, letter) => sum + letter.charCodeAt(0), 0) % marks.length;
  return `<g transform="translate(0 ${y.toFixed(1)})">${marks[choice]}</g>`;
}

function closure({ closure, halfWidth }: Silhouette, { accent, ink }: Look): string {
  if (!closure) return '';
  const { kind, bottom } = closure;
  if (kind === 'crown')
    return `<rect x="-32" y="0" width="64" height="${bottom}" fill="${accent}"/><path d="M-32 ${bottom - 5}H32" stroke="#000" stroke-opacity=".35" stroke-width="6" stroke-dasharray="4 4"/>`;
  const color = kind === 'foil' ? accent : ink;
  return `<rect x="${-halfWidth}" y="0" width="${halfWidth * 2}" height="${bottom}" fill="${color}"/><path d="M${-halfWidth} ${bottom}H${halfWidth}M${-halfWidth} 30H${halfWidth}" stroke="#000" stroke-opacity=".3" stroke-width="3"/>`;
}

function rims({ halfWidth, height }: Silhouette): string {
  return `<rect x="${-halfWidth}" width="${halfWidth * 2}" height="26" fill="#c9ced2"/><rect x="${-halfWidth}" y="${height - 24}" width="${halfWidth * 2}" height="24" fill="#b4babf"/>`;
}

function giftCard({ glass, label, accent }: Look, { title, small }: LabelText): string {
  return `
    <rect x="8" y="8" width="304" height="194" rx="16" fill="${glass}"/>
    <path d="M8 150Q110 100 312 128V186Q312 202 296 202H24Q8 202 8 186Z" fill="${accent}" opacity=".85"/>
    <text x="30" y="62" font-family="Georgia,serif" font-size="30" font-weight="700" fill="${label}">${escape(title)}</text>
    <text x="30" y="88" font-family="Georgia,serif" font-size="15" fill="${label}">${escape(small)}</text>`;
}

function giftBox({ glass, label, accent }: Look): string {
  return `
    <rect x="30" y="110" width="240" height="160" rx="6" fill="${glass}"/><rect x="20" y="84" width="260" height="42" rx="6" fill="${accent}"/>
    <path d="M150 84V270" stroke="${label}" stroke-width="22"/>
    <path d="M150 84C90 84 84 30 120 34C146 38 150 66 150 84C150 66 154 38 180 34C216 30 210 84 150 84Z" fill="none" stroke="${label}" stroke-width="11"/>`;
}

export function escape(text: string): string {
  return text.replace(/[<>&"]/g, character => `&#${character.charCodeAt(0)};`);
}
