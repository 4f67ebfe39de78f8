import { computed, untracked } from '@angular/core';
import { type CheckoutService } from '../../checkout_service';
import { checkoutStep } from '../../step';
import { EditPhoneNumberComponent } from './edit_phone_number';

export function phoneNumberStep(checkout: CheckoutService, isNeeded = false) {
  return checkoutStep(
    'phone_number',
    EditPhoneNumberComponent,
    {
      isNeeded,
      initPhoneNumber: computed(() => checkout.customer().phone_number),
      phoneNumberAdded: (phone_number, advance) => {
        const isHere = untracked(checkout.progress.current)?.value === 'phone_number';
        checkout.onCheckoutDataChange({ phone_number }, advance && isHere);
      },
    },
    { isPassedOver: () => Boolean(checkout.checkoutData().phone_number) },
  );
}
