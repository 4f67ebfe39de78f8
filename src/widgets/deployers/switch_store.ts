import { type MerchantRecord, type StoreSwitch } from '../../platform/records/merchant_model';
import { chooseStore, chosenStore } from '../../platform/runtime/chosen_store';
import { orvaliaWidget } from '../../platform/runtime/orvalia_widget';

declare module '../../platform/runtime/orvalia_widget' {
  interface OrvaliaWidget {
    /** The page's store picker, when the merchant has put one there. */
    storeSelector?: { setCurrentStore(merchant: MerchantRecord, stores?: MerchantRecord[]): void };
  }
}

/** Shows the same page anew, as that store has it. */
export function switchStore({ merchant, otherMerchants }: StoreSwitch): void {
  const { storeSelector } = orvaliaWidget();
  if (storeSelector) return storeSelector.setCurrentStore(merchant, otherMerchants);
  chooseStore(merchant.id!, merchant.display_name ?? merchant.name);
  if (chosenStore() !== String(merchant.id)) return;
  const address = new URL(window.location.href);
  // Each store has options of its own.
  address.searchParams.delete('option-id');
  window.location.replace(address);
  if (address.hash) window.location.reload();
}
