import { type ModalPages } from '../common/dialogs/modal_pages';

/**
 * The components behind the names that `ModalService.showModal()` takes. Each is fetched when it is first opened:
 *
 *     'partials/delivery_notes_page.html': async () => (await import('../app/checkout/delivery_notes')).DeliveryNotes,
 */
export const PAGES_BY_NAME: ModalPages = {
  'partials/address_page.html': async () => (await import('../app/checkout/address_page')).AddressPage,
  'partials/credit_card_page.html': async () => (await import('../app/checkout/card_page')).CardPage,
};
