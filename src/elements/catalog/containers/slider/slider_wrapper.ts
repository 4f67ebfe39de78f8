import { Component, computed, input } from '@angular/core';
import { fromJson } from '../../../../common/ui/from_json';
import { MerchantColors } from '../../../../common/ui/theme/merchant_colors';
import { bannerContainer, type PromoBanner } from './promo_banner';
import { SliderComponent } from './slider';

/** A list of banners as a slider that counts views and clicks. */
@Component({
  selector: 'ov-slider-wrapper',
  imports: [SliderComponent],
  hostDirectives: [MerchantColors],
  template: `
    <!-- Other banners make another slider: it counts its slides at its start. -->
    @for (container of containers(); track container) {
      <ov-slider [container]="container" [containerElement]="containerElement()" />
    }
  `,
  styles: `
    :host {
      display: block;
      min-width: 0;
    }
  `,
})
export class SliderWrapperComponent {
  readonly banners = input(undefined, { transform: fromJson<PromoBanner[]> });
  readonly containerElement = input<HTMLElement | null>();
  protected readonly containers = computed(() => {
    const banners = this.banners();
    return Array.isArray(banners) && banners.length ? [bannerContainer(banners)] : [];
  });
}
