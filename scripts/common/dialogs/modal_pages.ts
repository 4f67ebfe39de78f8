import { InjectionToken, type Type } from '@angular/core';

/** Pages that are opened by a module which doesn't hold them. `scripts/modal_pages.ts` says which component each one is. */
export type ModalPageName =
  | 'partials/address_page.html'
  | 'partials/new_address_page.html'
  | 'partials/edit_address_page.html'
  | 'partials/credit_card_page.html'
  | 'partials/customer_address_modal_page.html'
  | 'partials/customer_credit_cards_modal_page.html'
  | 'partials/delete_customer_page.html'
  | 'partials/delete_customer_confirmation_page.html'
  | 'partials/delivery_notes_page.html'
  | 'partials/shipping_options_page.html'
  | 'partials/payment_home_page.html'
  | 'partials/giftCardCustomerDetails.html'
  | 'partials/changeStoreModal.html'
  | 'partials/storePickerSearchModal.html'
  | 'partials/search_preview_modal.html'
  | 'partials/ageVerificationMobileWrapper.html'
  | 'partials/modals/scheduleSelection.html'
  | 'partials/modals/paymentPopup.html'
  | 'partials/modals/afterScan.html';

export type ModalPages = Partial<Record<ModalPageName, () => Promise<Type<unknown>>>>;

export const MODAL_PAGES = new InjectionToken<ModalPages>('MODAL_PAGES', { factory: () => ({}) });
