import { words } from './markup_lists';

/** States of an element, and what is drawn with it. */
const LISTED = words(`
  active any-link checked disabled empty enabled first-child first-of-type focus focus-visible focus-within hover last-child
  last-of-type link only-child only-of-type root target visited
  after before first-letter first-line marker placeholder selection -webkit-details-marker -webkit-scrollbar
  -webkit-scrollbar-thumb -webkit-scrollbar-track
`).join('|');

// As browsers write them: an escape is one character, or its number and a space.
const NAME = String.raw`(?:[\w-]|[^\0-\x7f]|\\[^\0-\x1f\da-fA-F<]|\\[\da-f]+ )+`;
const ATTRIBUTE = String.raw`\[${NAME}(?:[~|^$*]?="(?:[^\0-\x1f"\\]|\\[^\0-\x1f])*"(?: [is])?)?\]`;
const STATE = String.raw`::?(?:${LISTED})(?![\w(-])|:nth-[a-z-]+\((?:[-+n\d ]+|even|odd)\)`;
const PIECES = new RegExp(String.raw`:scope(?![\w(-])|:(?:is|not|where|has)(?=\()|${STATE}|[.#]?${NAME}|${ATTRIBUTE}|\*`, 'g');

/**
 * `@scope` keeps what a rule changes inside its text, but the rule may still ask the page around: whether a label there begins
 * with this house number. What is listed asks the text alone, because each way begins at the text, and brackets hold one element.
 */
function isListedSelector(selector: string): boolean {
  let pieces = selector.replace(PIECES, piece => (piece === ':scope' ? '&' : /^:(is|not|where|has)$/.test(piece) ? ':' : 'x'));
  for (let depth = 0; depth < 2; depth++) pieces = pieces.replace(/:\((?:[>+~] )?x*(?:, (?:[>+~] )?x*)*\)/g, 'x');
  return /^&?x*(?: (?:[>+~] )?x*)*$/.test(pieces);
}

/** The selectors of a rule that are listed. One that isn't doesn't cost the whole rule. */
export function listedSelectors(list: string): string {
  let depth = 0;
  const parts = list.replace(/\\.|"(?:\\.|[^"\\])*"|[()]|, /g, piece => {
    if (piece === '(') depth++;
    if (piece === ')') depth--;
    return piece === ', ' && depth === 0 ? '\n' : piece;
  });
  return parts.split('\n').filter(isListedSelector).join(', ');
}
