import { Pipe, type PipeTransform } from '@angular/core';
import { type ProductOption } from '../../../platform/records/product_records';
import { optionParamsFilter } from '../../../common/filters/product_filters';

/** `{{ option | optionParamFilter: 'size' }}`: `750ml Bottle`. */
@Pipe({ name: 'optionParamFilter' })
export class OptionParamFilterPipe implements PipeTransform {
  transform(option: ProductOption | undefined, key: string): string {
    const value = optionParamsFilter(option, key);
    // A combo pack's size is a record, and what is in the pack says more.
    return typeof value === 'string' || typeof value === 'number' ? String(value) : '';
  }
}
