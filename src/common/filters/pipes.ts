/**
 * The widget pages' filters that templates use, as pipes over the plain functions of their names: `{{ phone | phoneFormat }}`.
 * Elements word the same things in another way, see `texts/text_pipes.ts`.
 */
import { inject, Pipe, type PipeTransform } from '@angular/core';
import { DomSanitizer, type SafeHtml } from '@angular/platform-browser';
import { address2ndLine } from './place_filters';
import { additionalProperties } from './product_filters';
import { capitalize, censoredPhone, highlight, phoneFormat, titleCaseFilter } from './text_filters';

@Pipe({ name: 'additionalProperties' })
export class AdditionalPropertiesPipe implements PipeTransform {
  readonly transform = additionalProperties;
}

@Pipe({ name: 'address2ndLine' })
export class Address2ndLinePipe implements PipeTransform {
  readonly transform = address2ndLine;
}

@Pipe({ name: 'capitalize' })
export class CapitalizePipe implements PipeTransform {
  readonly transform = capitalize;
}

@Pipe({ name: 'censoredPhone' })
export class CensoredPhonePipe implements PipeTransform {
  readonly transform = censoredPhone;
}

/** `(212) 555-0100`. The elements' pipe of this name, in `text_pipes.ts`, writes `(212) 555 - 0100`. */
@Pipe({ name: 'phoneFormat' })
export class PhoneFormatFilterPipe implements PipeTransform {
  readonly transform = phoneFormat;
}

@Pipe({ name: 'titleCase' })
export class TitleCaseFilterPipe implements PipeTransform {
  readonly transform = titleCaseFilter;
}

/** For `[innerHTML]`. */
@Pipe({ name: 'highlight' })
export class HighlightPipe implements PipeTransform {
  private readonly sanitizer = inject(DomSanitizer);

  transform(text: string | null | undefined, phrase: string | null | undefined): SafeHtml {
    return this.sanitizer.bypassSecurityTrustHtml(highlight(text, phrase));
  }
}
