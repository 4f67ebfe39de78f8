import { sanitizeMarkup } from '../markup/sanitize_markup';

/** Merchant-written markup without what could run: formatting, links, pictures and styles stay. */
export function trustHTML(markup: string | null | undefined): string {
  return sanitizeMarkup(markup);
}
