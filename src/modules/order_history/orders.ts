import { Component, computed, inject, input, linkedSignal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { mdiAccountOutline } from '@mdi/js';
import { type Id } from '../../platform/records/product_records';
import { sameId } from '../../platform/records/same_id';
import { CustomerManager } from '../../common/customer/customer_manager';
import { CustomerUnknown } from '../../common/customer/customer_unknown';
import { Host } from '../../common/host/host';
import { ContentLoadingPlaceholderComponent } from '../../common/ui/content_loading_placeholder';
import { PlaceholderPage } from '../../common/ui/placeholder_page';
import { OrderHistoryComponent } from '../../elements/account/orders/order_history';
import { OrderHistoryItemComponent } from '../../elements/account/orders/order_page';

/** What the signed-in shopper has ordered, or one of these orders. The same in a frame and in the phone app. */
@Component({
  selector: 'ov-orders',
  imports: [ContentLoadingPlaceholderComponent, CustomerUnknown, MatButton, OrderHistoryComponent, OrderHistoryItemComponent, PlaceholderPage],
  template: `
    @if (!customers.customer.isReady) {
      <ov-content-loading-placeholder amountOfNodesToRender="4" />
    } @else if (!customers.loggedIn) {
      <ov-customer-unknown />
      <ov-placeholder-page [icon]="icon" title="You Must Log In First" buttonText="Log In" (buttonClick)="host.go({ to: 'login' })" />
    } @else {
      <!-- Between the page's title and the numbers of the orders. -->
      <h2 class="ov-unseen">{{ openOrderId() ? 'Order' : 'Orders' }}</h2>
      @for (visitor of [visitor()]; track visitor) {
        <ov-order-history sortsByDate [hidden]="!!openOrderId()" [isOpen]="!openOrderId()">
          <p><button type="button" matButton="filled" (click)="host.go({ to: 'home' })">Shop!</button></p>
        </ov-order-history>
      }
      @if (openOrderId(); as id) {
        <ov-order-history-item [orderId]="id" />
      }
    }
  `,
  styleUrl: '../../common/ui/unseen.css',
  styles: `
    :host {
      display: block;
      max-width: 960px;
      margin: 0 auto;
      padding: 16px;

      /* What is drawn here asks how wide its place is. */
      container-type: inline-size;
    }
  `,
})
export class Orders {
  protected readonly customers = inject(CustomerManager);
  protected readonly host = inject(Host);
  protected readonly icon = mdiAccountOutline;

  /** The list without it. */
  readonly orderId = input<string>();
  /** Another number loads the list anew, for somebody who may have ordered meanwhile. */
  readonly visit = input(0);
  /** Nobody sees the orders of the one before, nor the one that stands open. */
  private readonly openedBy = linkedSignal<{ orderId?: string; userId?: Id }, Id | undefined>({
    source: () => ({ orderId: this.orderId(), userId: this.customers.customer.id }),
    computation: ({ orderId, userId }, before) => (before?.source.orderId === orderId ? (before?.value ?? userId) : userId),
  });
  protected readonly openOrderId = computed(() => (sameId(this.openedBy(), this.customers.customer.id) ? this.orderId() : undefined));
  protected readonly visitor = computed(() => `${this.customers.customer.id} ${this.visit()}`);
}
