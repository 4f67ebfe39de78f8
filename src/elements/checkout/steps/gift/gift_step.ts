import { type CheckoutService } from '../../checkout_service';
import { checkoutStep } from '../../step';
import { GiftSelectionComponent } from './gift_selection';

/** A gift costs what it costs without a ribbon. */
export function giftStep(checkout: CheckoutService, question: string) {
  return checkoutStep('gift_data', GiftSelectionComponent, {
    defaultName: question,
    giftDataAdded: gift_data => checkout.onCheckoutDataChange({ gift_data }, false, false),
  });
}
