import { effect, type Signal, untracked } from '@angular/core';
import { sameId } from '../../../platform/records/same_id';
import { type AddressModel } from '../../../common/customer/address_model';
import { type CustomerModel } from '../../../common/customer/customer_model';
import { type Chosen } from '../../../common/ordering/choose/chosen';

/** A note that belongs to an address goes along with it. One of the shopper's own stays, and is kept for no other address. Needs an injection context. */
export function followNoteOfAddress(
  chosen: Chosen,
  customer: Signal<CustomerModel>,
  address: Signal<AddressModel | undefined>,
  isPickup: Signal<boolean>,
): void {
  effect(() => {
    const { noteOfAddress, attachedNotes = {}, order_note: note, attach_note: isAttached } = chosen.all();
    const next = address();
    const isKnown = isPickup() ? noteOfAddress == null : next?.id == null || sameId(next.id, noteOfAddress);
    if (isKnown) return;
    const before = untracked(customer).addresses.find(({ id }) => sameId(id, noteOfAddress));
    const isNew = note && note !== before?.delivery_note;
    const notes = { ...attachedNotes, ...(isNew && isAttached && { [String(noteOfAddress)]: note }) };
    const ofAddress = notes[String(next?.id)] ?? next?.delivery_note ?? '';
    untracked(() =>
      chosen.choose({
        noteOfAddress: next?.id,
        attachedNotes: notes,
        ...(isNew && !isAttached ? { order_note: note, attach_note: false } : { order_note: ofAddress, attach_note: Boolean(ofAddress) }),
      }),
    );
  });
}
