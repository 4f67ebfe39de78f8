import { inject, Injectable } from '@angular/core';
import { ModalService } from '../../../common/dialogs/modal_service';
import { PaymentForm } from './payment_form';

/** What slides up over the payment screen. Closing one without an answer leaves the order as it was. */
@Injectable()
export class PaymentDialogs {
  private readonly form = inject(PaymentForm);
  private readonly modals = inject(ModalService);

  async openScheduler(): Promise<void> {
    const { schedule, merchant, order } = this.form;
    if (schedule.offered().length === 0) {
      // The times could not be had with the total.
      this.form.askAgain();
      await this.form.totals.known();
    }
    const { OrderScheduler } = await import('./dialogs/order_scheduler');
    const window = await this.modals.showModal(OrderScheduler, {
      title: 'Select date and time:',
      viewId: 'Payment_Schedule',
      inputs: { windows: schedule.offered(), chosen: schedule.chosen(), allowsFutureOrders: Boolean(merchant()?.['allow_future_orders']) },
    });
    if (window) schedule.choose(window);
    else if (order.isDelivery()) schedule.leaveOpen();
  }

  async editNotes(kind: string): Promise<void> {
    const { order, address } = this.form;
    const { PaymentNotes } = await import('./dialogs/order_notes');
    const changed = await this.modals.showModal(PaymentNotes, {
      title: `${kind} Notes`,
      viewId: 'Payment_DeliveryNote',
      inputs: { note: order.order_note ?? '', address: order.isDelivery() ? address() : undefined },
    });
    if (changed) this.form.changeNote(changed.note, changed.attach);
  }

  async chooseShipping(): Promise<void> {
    const { ShippingMethods } = await import('./dialogs/shipping_methods');
    const option = await this.modals.showModal(ShippingMethods, {
      title: 'Shipping Method',
      viewId: 'Payment_ShippingOptions',
      inputs: { options: this.form.shippingOptions(), chosen: this.form.shippingOption()?.code },
    });
    if (option) this.form.chooseShipping(option);
  }

  /** Until there is somebody to give it to, the order is no gift. */
  async editGift(): Promise<void> {
    const { gift_name, gift_phone_number, gift_note } = this.form.order;
    const { GiftDetails } = await import('./dialogs/gift_details');
    const recipient = await this.modals.showModal(GiftDetails, {
      title: 'Enter Gift Details',
      viewId: 'Payment_Gift_Details',
      inputs: { given: { name: gift_name ?? undefined, phone: gift_phone_number ?? undefined, note: gift_note ?? undefined } },
    });
    if (recipient) this.form.giveTo(recipient);
  }

  async editGiftCard(): Promise<void> {
    const { GiftCardDetails } = await import('../../../modules/gift_cards/gift_card_details');
    const given = await this.modals.showModal(GiftCardDetails, {
      title: 'eGift Card Details',
      viewId: 'Payment_GiftCard',
      inputs: { given: this.form.order.giftCardData },
    });
    if (given) this.form.sendGiftCardTo(given);
  }

  /** What is chosen there becomes the customer's default, which the order follows. */
  async openAddresses(modalState: 'Payment' | 'Billing'): Promise<void> {
    await this.modals.showModal('partials/address_page.html', { title: 'Select an Address', viewId: `${modalState}_Address`, inputs: { modalState } });
  }

  /** What is chosen there pays this order. */
  async openCards(): Promise<void> {
    const inputs = { chosenToken: this.form.card()?.token };
    await this.modals.showModal('partials/credit_card_page.html', { title: 'Select a Payment Method', viewId: 'Payment_CreditCard', inputs });
  }
}
