/** How elements word things. The filters of widget pages have another wording, see `filters/pipes.ts`. */
import { Pipe, type PipeTransform } from '@angular/core';
import { beautifyKey, productOptionLabel, productOptionsLabel } from './option_texts';
import { formatPhone } from './phone_text';

/** `{{ 'country_of_origin' | beautifyKey }}`: `Country Of Origin`. A list gives a list. */
@Pipe({ name: 'beautifyKey' })
export class BeautifyKeyPipe implements PipeTransform {
  transform(key: string[]): string[];
  transform(key: string): string;
  transform(key: null | undefined): null | undefined;
  transform(key: string | string[] | null | undefined): string | string[] | null | undefined {
    if (Array.isArray(key)) return key.map(beautifyKey);
    return key ? beautifyKey(String(key)) : key;
  }
}

/** `{{ option | productOption }}`: `2018 750 mL`. */
@Pipe({ name: 'productOption' })
export class ProductOptionPipe implements PipeTransform {
  readonly transform = productOptionLabel;
}

/** `{{ product | productOptions }}`: `3 Options (750 mL)`. */
@Pipe({ name: 'productOptions' })
export class ProductOptionsPipe implements PipeTransform {
  readonly transform = productOptionsLabel;
}

/** `{{ phone | phoneFormat }}`: `(212) 555 - 1234`. */
@Pipe({ name: 'phoneFormat' })
export class PhoneFormatPipe implements PipeTransform {
  readonly transform = formatPhone;
}
