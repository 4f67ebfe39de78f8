import { Component, inject } from '@angular/core';
import { Orders } from '../../modules/order_history/orders';
import { SHOWN_VIEW } from '../shell/screen_outlet';

@Component({ selector: 'ov-order-history-screen', imports: [Orders], template: `<ov-orders [orderId]="orderId" />` })
export class OrderHistoryScreen {
  protected readonly orderId = inject(SHOWN_VIEW).params['orderId'] as string | undefined;
}
