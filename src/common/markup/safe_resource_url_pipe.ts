import { inject, Pipe, type PipeTransform } from '@angular/core';
import { DomSanitizer, type SafeResourceUrl } from '@angular/platform-browser';
import { settings } from '../../../settings';
import { orvaliaWidget } from '../../platform/runtime/orvalia_widget';
import { parseAddress } from '../../platform/runtime/parse_address';

/** Where the widget host's pages are, which elements show in frames. */
export function widgetHost(): string {
  return orvaliaWidget().hostName || settings.widgetHostProduction;
}

/** Lets a frame load a page of the widget host, and no other: `<iframe [src]="address | safe">`. */
@Pipe({ name: 'safe' })
export class SafeResourceUrlPipe implements PipeTransform {
  private readonly sanitizer = inject(DomSanitizer);

  transform(address: string): SafeResourceUrl | null {
    const isOwnPage = parseAddress(address)?.origin === new URL(widgetHost()).origin;
    return isOwnPage ? this.sanitizer.bypassSecurityTrustResourceUrl(address) : null;
  }
}
