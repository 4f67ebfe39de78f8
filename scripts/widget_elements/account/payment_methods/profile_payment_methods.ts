import { Component, computed, effect, inject, signal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { mdiPlus } from '@mdi/js';
import { ElementsConfigManager } from '../../../../web_platform/configuration/elements_config_manager';
import { NewPaymentMethodSelectorComponent } from '../../checkout/payments/forms/new_payment_method_selector';
import { CustomerManager } from '../../core/customer/customer_manager';
import { Icon } from '../../core/ui/icon/icon';
import { ProfilePageService } from '../profile/profile_page_service';
import { ProfilePagePaymentMethodItemComponent } from './payment_method_item';

/** The customer's saved cards, and whatever else can pay. */
@Component({
  selector: 'ov-profile-page-payment-methods',
  imports: [Icon, MatButton, NewPaymentMethodSelectorComponent, ProfilePagePaymentMethodItemComponent],
  template: `
    @if (isAdding()) {
      <ov-new-payment-method-selector [customer]="customers.customer" [merchant]="merchant()" (newPaymentMethodAdded)="isAdding.set(false)" />
    } @else {
      <div class="ov-cards" [class.ov-is-busy]="isBusy()" [inert]="isBusy()">
        @for (method of methods(); track method.token) {
          <ov-profile-page-payment-method-item [method]="method" (disable)="isBusy.set(true)" (enable)="isBusy.set(false)" />
        } @empty {
          <p class="ov-list-note">You have no stored payment methods yet</p>
        }
      </div>
      <button type="button" matButton="outlined" class="ov-list-add" data-hook="add-new-payment-method" (click)="isAdding.set(true)">
        <ov-icon matButtonIcon [path]="addIcon" />Add New Payment Method
      </button>
    }
  `,
  styleUrl: '../lists/list.css',
})
export class ProfilePagePaymentMethodsComponent {
  private readonly configManager = inject(ElementsConfigManager);
  protected readonly customers = inject(CustomerManager);

  protected readonly isAdding = signal(false);
  protected readonly isBusy = signal(false);
  protected readonly merchant = computed(() => this.configManager.actualEntity);
  protected readonly methods = computed(() => this.customers.customer.creditCards ?? []);
  protected readonly addIcon = mdiPlus;

  constructor() {
    const profile = inject(ProfilePageService);
    effect(() => profile.setItemsCount(this.methods().length));
  }
}
