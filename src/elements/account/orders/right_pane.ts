import { Component, computed, inject, input } from '@angular/core';
import { ElementsConfigManager } from '../../../platform/configuration/elements_config_manager';
import { LoadFailed } from '../../../common/loading/load_failed';
import { ScheduleDayPipe, ScheduleTimePipe } from '../../../common/texts/schedule_pipes';
import { MerchantMetadataStore } from '../users/merchant_metadata';
import { type OrderRecord } from '../../../common/ordering/history/order_records';
import { storeThatSold } from '../../../common/ordering/history/store_of_order';
import { orderedWindow } from '../../../common/ordering/choose/store_window';
import { OvTitlecasePipe } from './title_case';

/** How an order is paid and delivered. Without an order it tells the terms alone. */
@Component({
  selector: 'ov-profile-page-right-pane',
  imports: [LoadFailed, OvTitlecasePipe, ScheduleDayPipe, ScheduleTimePipe],
  template: `
    @if (portfolioMode()) {
      <section class="ov-pane-part">
        <h3 class="ov-pane-heading">Payment Terms</h3>
        <p class="ov-pane-text">
          Payment terms: <strong>{{ metadata.value()?.entity_metadata?.payment_terms }}</strong>
        </p>
        <ov-load-failed [of]="metadata">Error loading merchant metadata, please try refreshing the page.</ov-load-failed>
      </section>
    }
    @if (item(); as item) {
      <section class="ov-pane-part">
        <h3 class="ov-pane-heading">{{ item.pretty_type | ovTitlecase }}</h3>
        @if (store()?.name; as name) {
          <p class="ov-pane-text"><strong>Store:</strong><br />{{ name }}</p>
        }
        @if (item.delivery_address?.full_address; as address) {
          <p class="ov-pane-text"><strong>Delivery Address:</strong><br />{{ address }}</p>
        }
        @if (deliveryWindow(); as window) {
          <p class="ov-pane-text">
            <strong>{{ item.type === 'pick_up' ? 'Pick Up at' : 'Scheduled Delivery' }}:</strong> {{ window | scheduleDay
            }}{{ window.end ? ' between ' + (window | scheduleTime) : '' }}
          </p>
        }
      </section>
    }
    @if (!portfolioMode()) {
      <section class="ov-pane-part">
        <h3 class="ov-pane-heading">Payment Details</h3>
        <p class="ov-pane-text"><strong>Credit Card</strong> {{ card() }}</p>
      </section>
    }
  `,
  styles: `
    :host {
      display: grid;
      gap: 24px;
      align-content: start;
    }
    .ov-pane-heading {
      margin: 0 0 8px;
      font-size: 16px;
      font-weight: 600;
      line-height: 24px;
    }
    .ov-pane-text {
      margin: 0 0 8px;
      font-size: 14px;
      line-height: 20px;
      overflow-wrap: anywhere;
    }
  `,
})
export class ProfilePageRightPaneComponent {
  private readonly configManager = inject(ElementsConfigManager);
  protected readonly metadata = inject(MerchantMetadataStore).metadata;

  readonly item = input<OrderRecord>();

  protected readonly portfolioMode = computed(() => !!this.configManager.portfolioMode);
  protected readonly store = storeThatSold(this.item).store;
  protected readonly deliveryWindow = computed(() => orderedWindow(this.item() ?? {}));
  protected readonly card = computed(() => {
    const { card_type, last_4 } = this.item()?.payment_method ?? {};
    return card_type && last_4 ? `${card_type} **** ${last_4}` : 'N/A';
  });
}
