import { type CheckoutService } from '../../checkout_service';
import { checkoutStep } from '../../step';
import { type GiftField, GiftSelectionComponent } from './gift_selection';

/** Bottles are announced by phone, and a card by e-mail. A gift costs what it costs without a ribbon. */
export function giftStep(checkout: CheckoutService, question: string, way: 'phone_number' | 'email' = 'phone_number') {
  const needed: readonly GiftField[] = ['name', way];
  return checkoutStep('gift_data', GiftSelectionComponent, {
    defaultName: question,
    needed,
    giftDataAdded: gift_data => checkout.onCheckoutDataChange({ gift_data }),
  });
}
