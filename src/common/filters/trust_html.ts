import { inject, Pipe, type PipeTransform } from '@angular/core';
import { DomSanitizer, type SafeHtml } from '@angular/platform-browser';
import { sanitizeMarkup } from '../markup/sanitize_markup';

/** Merchant-written markup without what could run: formatting, links, pictures and styles stay. */
export function trustHTML(markup: string | null | undefined): string {
  return sanitizeMarkup(markup);
}

/** For `[innerHTML]`: keeps the styles that the framework's own sanitiser would remove. */
@Pipe({ name: 'trustHTML' })
export class TrustHTMLPipe implements PipeTransform {
  private readonly sanitizer = inject(DomSanitizer);

  transform(markup: string | null | undefined): SafeHtml {
    return this.sanitizer.bypassSecurityTrustHtml(trustHTML(markup));
  }
}
