/**
 * The widget pages' filters as pipes, each over the plain function of its name: `{{ option | productOption: true }}`.
 * Elements word the same things in another way, see `texts/text_pipes.ts`.
 */
import { inject, Pipe, type PipeTransform } from '@angular/core';
import { DomSanitizer, type SafeHtml } from '@angular/platform-browser';
import { address2ndLine, customerAddress, merchantTypeIcon } from './place_filters';
import { additionalProperties, nameWithOption, optionParamsFilter, productOption, productOptions, productPrice } from './product_filters';
import { capitalize, censoredPhone, highlight, limitWithNumber, offerType, phoneFormat, shortId, titleCaseFilter } from './text_filters';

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

@Pipe({ name: 'customerAddress' })
export class CustomerAddressPipe implements PipeTransform {
  readonly transform = customerAddress;
}

@Pipe({ name: 'limitWithNumber' })
export class LimitWithNumberPipe implements PipeTransform {
  readonly transform = limitWithNumber;
}

@Pipe({ name: 'merchantTypeIcon' })
export class MerchantTypeIconPipe implements PipeTransform {
  readonly transform = merchantTypeIcon;
}

@Pipe({ name: 'nameWithOption' })
export class NameWithOptionPipe implements PipeTransform {
  readonly transform = nameWithOption;
}

@Pipe({ name: 'offerType' })
export class OfferTypePipe implements PipeTransform {
  readonly transform = offerType;
}

@Pipe({ name: 'optionParamsFilter' })
export class OptionParamsPipe implements PipeTransform {
  readonly transform = optionParamsFilter;
}

@Pipe({ name: 'phoneFormat' })
export class PhoneFormatFilterPipe implements PipeTransform {
  readonly transform = phoneFormat;
}

@Pipe({ name: 'productOption' })
export class ProductOptionFilterPipe implements PipeTransform {
  readonly transform = productOption;
}

@Pipe({ name: 'productOptions' })
export class ProductOptionsFilterPipe implements PipeTransform {
  readonly transform = productOptions;
}

@Pipe({ name: 'productPrice' })
export class ProductPricePipe implements PipeTransform {
  readonly transform = productPrice;
}

@Pipe({ name: 'shortId' })
export class ShortIdPipe implements PipeTransform {
  readonly transform = shortId;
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
