import { inject, Pipe, type PipeTransform } from '@angular/core';
import { DomSanitizer, type SafeHtml } from '@angular/platform-browser';
import { sanitizeMarkup, type MarkupKind } from './sanitize_markup';

/** `[innerHTML]="badge.badge_html | safeHtml"`: keeps the styles that the framework's own sanitiser would remove. */
@Pipe({ name: 'safeHtml' })
export class SafeHtmlPipe implements PipeTransform {
  private readonly sanitizer = inject(DomSanitizer);

  transform(markup: string | null | undefined, kind?: MarkupKind): SafeHtml {
    return this.sanitizer.bypassSecurityTrustHtml(sanitizeMarkup(markup, kind));
  }
}
