/** A few bottles on a table, with or without a line beside them: what a merchant puts on its front page. */
import { DRINKS, drinkOf } from '../shop/catalogue.ts';
import { drawProduct, escape, type LabelText } from './bottle.ts';
import { type Drink } from '../data/drink.ts';

export interface ShelfOptions {
  /** The words in large letters; further lines after "|". One that begins with "_" only chooses. */
  title: string;
  /** Ids with commas. Without any the title chooses the bottles, and without a tone the colours. */
  products: string;
  width: number;
  height: number;
  tone: string;
}

const BOTTLES = DRINKS.filter(({ view }) => ['wine', 'spirits'].includes(view));

/** Wall, light on the wall, table, text. */
const TONES: Record<string, [wall: string, light: string, table: string, ink: string]> = {
  wine: ['#4a1524', '#8a3a44', '#2b0c14', '#f8efe2'],
  sand: ['#e9dcc6', '#fbf4e6', '#cdb692', '#3a2a20'],
  sage: ['#cfd8c4', '#eef2e4', '#a3b193', '#26331f'],
  blush: ['#efd3c6', '#fdf0e8', '#d9a892', '#4a2219'],
  night: ['#1d2b33', '#3d5562', '#10191e', '#f0ead9'],
  amber: ['#d9913a', '#f3c47c', '#a8641c', '#2b1608'],
};

export function drawShelf({ title, products, width, height, tone }: ShelfOptions, labelText: (drink: Drink) => LabelText): string {
  const luck = [...title].reduce((sum, letter) => sum + letter.charCodeAt(0), 0);
  const [wall, light, table, ink] = TONES[tone] ?? Object.values(TONES)[luck % Object.keys(TONES).length]!;
  const drinks = products ? products.split(',').flatMap(id => drinkOf(id) ?? []) : [0, 7, 13].map(step => BOTTLES[(luck + step) % BOTTLES.length]!);
  const lines = title && !title.startsWith('_') ? title.split('|') : [];
  const edge = height * 0.84;
  const from = lines.length > 0 ? width * (width > height * 2.5 ? 0.54 : 0.5) : width * 0.1;
  const room = (width * 0.95 - from) / Math.max(drinks.length, 1);
  const bottles = drinks.map((drink, index) => {
    const back = index % 2 === 1;
    const tall = height * (back ? 0.7 : 0.76);
    return {
      back,
      svg: standing(drawProduct(drink.look, labelText(drink), 800), index, from + room * (index + 0.5), edge + (back ? 0 : height * 0.06), tall, room * 1.15),
    };
  });
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${width} ${height}" preserveAspectRatio="xMidYMid slice" width="${width}" height="${height}">
    <defs><radialGradient id="light" cx=".72" cy=".3" r=".75"><stop offset="0" stop-color="${light}"/><stop offset="1" stop-color="${wall}"/></radialGradient></defs>
    <rect width="100%" height="100%" fill="url(#light)"/><rect y="${edge - height * 0.05}" width="100%" height="100%" fill="${table}"/>
    <rect y="${edge - height * 0.05}" width="100%" height="${height * 0.012}" fill="${light}" opacity=".35"/>
    ${[...bottles.filter(({ back }) => back), ...bottles.filter(({ back }) => !back)].map(({ svg }) => svg).join('')}
    ${texts(lines, width, height, from, ink)}</svg>`;
}

/** Puts a drawn bottle on the table. Its definitions get names of their own, since all bottles now share one picture. */
function standing(bottle: string, index: number, center: number, bottom: number, tallest: number, widest: number): string {
  const [, left, right] = /viewBox="0 0 ([\d.]+) ([\d.]+)"/.exec(bottle)!.map(Number) as [number, number, number];
  const scale = Math.min(tallest / right, widest / left);
  const place = `x="${center - (left * scale) / 2}" y="${bottom - right * scale}" width="${left * scale}" height="${right * scale}"`;
  return bottle.replace(/^<svg [^>]*?(viewBox="[^"]*")[^>]*>/, `<svg ${place} $1>`).replace(/(id="|url\(#)(\w+)/g, `$1$2${index}`);
}

/** Of its height, in Georgia. Where that is missing, other letters are narrower. */
const WIDEST_LETTER = 0.55;

/** A narrow picture ends up on a phone: its words are larger, and fewer stand on one line. */
function texts([title = '', note = '']: string[], width: number, height: number, room: number, ink: string): string {
  const isNarrow = width < height * 2.5;
  // A slider's arrows stand on a wide picture.
  const left = width * (isNarrow ? 0.05 : 0.12);
  const lines = isNarrow ? halves(title) : [title];
  const longest = Math.max(...lines.map(line => line.length), 1);
  const size = Math.min(height * 0.17, (room - left) / (longest * WIDEST_LETTER));
  const noteSize = isNarrow ? height * 0.055 : size * 0.4;
  // A title alone leaves the corner to the date of an event.
  const top = height * (isNarrow && !note ? 0.6 : 0.47) - ((lines.length - 1) * size * 1.1) / 2;
  const write = (text: string, y: number, fontSize: number, opacity: number) =>
    `<text x="${left}" y="${y}" font-family="Georgia,serif" font-size="${fontSize}" fill="${ink}" opacity="${opacity}">${escape(text)}</text>`;
  return (
    lines.map((line, index) => write(line, top + index * size * 1.1, size, 1)).join('') +
    write(note, top + (lines.length - 1) * size * 1.1 + noteSize * 2, noteSize, 0.85)
  );
}

/** Breaks a text where its halves are most alike. */
function halves(text: string): string[] {
  const words = text.split(' ');
  const breaks = words.slice(1).map((_, index) => [words.slice(0, index + 1).join(' '), words.slice(index + 1).join(' ')]);
  const unevenness = ([one = '', other = '']: string[]) => Math.max(one.length, other.length);
  return breaks.toSorted((one, other) => unevenness(one) - unevenness(other))[0] ?? [text];
}
