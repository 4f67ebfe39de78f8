import { computed } from '@angular/core';
import { type CheckoutService } from '../../checkout_service';
import { checkoutStep } from '../../step';
import { EditPhoneNumberComponent } from './edit_phone_number';

export function phoneNumberStep(checkout: CheckoutService) {
  return checkoutStep(
    'phone_number',
    EditPhoneNumberComponent,
    {
      initPhoneNumber: computed(() => checkout.customer().phone_number),
      phoneNumberAdded: (phone_number, advance) => checkout.onCheckoutDataChange({ phone_number }, advance, false),
    },
    { isPassedOver: () => Boolean(checkout.checkoutData().phone_number) },
  );
}
