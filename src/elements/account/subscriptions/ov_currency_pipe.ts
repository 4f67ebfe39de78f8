import { CurrencyPipe } from '@angular/common';
import { inject, LOCALE_ID, Pipe, type PipeTransform } from '@angular/core';

/** `{{ plan.display_amount | ovCurrency }}`: a money value of the server, in US dollars unless the code says otherwise. */
@Pipe({ name: 'ovCurrency' })
export class OvCurrencyPipe implements PipeTransform {
  private readonly currency = new CurrencyPipe(inject(LOCALE_ID));

  transform(value: { units?: number | string } | null | undefined, code?: string): string | null | undefined {
    return value ? this.currency.transform(value.units, code) : value;
  }
}
