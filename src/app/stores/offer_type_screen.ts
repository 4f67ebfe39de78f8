import { Component, inject } from '@angular/core';
import { mdiPackageVariantClosed, mdiStore, mdiTruckDelivery } from '@mdi/js';
import { Icon } from '../../common/ui/icon/icon';
import { type WantedOffer } from './app_store_picker';
import { ScreenNav } from '../shell/screen_nav';
import { StepBar } from './step_bar';
import { StoreChoice } from './store_choice';

const WAYS: readonly { value: WantedOffer; text: string; icon: string }[] = [
  { value: 'pickup', text: 'Pick up from the store', icon: mdiStore },
  { value: 'delivery', text: 'Deliver it to me', icon: mdiTruckDelivery },
  { value: 'shipping', text: 'Shipping', icon: mdiPackageVariantClosed },
];

@Component({
  selector: 'ov-offer-type-screen',
  imports: [Icon, StepBar],
  template: `
    <ov-step-bar />
    <div class="page">
      <h1>How would you like to receive your order?</h1>
      <div class="choices">
        @for (way of ways; track way.value) {
          <button type="button" class="choice" (click)="setOfferType(way.value)"><ov-icon [path]="way.icon" />{{ way.text }}</button>
        }
      </div>
    </div>
  `,
  styleUrl: './big_choice.css',
  styles: `
    :host {
      display: block;
    }
    .page {
      max-width: 560px;
      margin: 0 auto;
      padding: 24px 16px;
    }
    h1 {
      margin: 0 0 24px;
      font-size: 24px;
      line-height: 32px;
      text-align: center;
    }
  `,
})
export class OfferTypeScreen {
  private readonly nav = inject(ScreenNav);
  private readonly choice = inject(StoreChoice);
  protected readonly ways = WAYS;

  protected setOfferType(value: WantedOffer): void {
    this.choice.offerType.set(value);
    void this.nav.open('multistore.merchantList');
  }
}
