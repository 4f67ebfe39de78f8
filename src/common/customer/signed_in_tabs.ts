import { keepStored, readStored, removeStored } from '../../platform/client/page_storage';
import { type AddressModel } from './address_model';
import { type CustomerModel } from './customer_model';

const SIGNED_IN = 'ov_signedIn';
const ADDRESSES = 'ov_addresses';

/**
 * The site's tabs tell each other who is signed in, and for which of several accounts a business user buys. The browser has
 * one session: what an open page would order now, it would order for whoever has been chosen elsewhere. They also tell that
 * an address was corrected, as an order would go to the old one.
 */
export class SignedInTabs {
  #user = '';
  #account = '';
  #addresses = { user: '', text: '' };

  /** For the customer whom this page shows from now on. */
  tell({ id, merchant }: CustomerModel): void {
    const [user, account] = [String(id ?? ''), String(merchant?.id ?? '')];
    const isOther = user !== this.#user;
    // A page that has just been opened shows what was chosen before.
    const isOtherAccount = !isOther && this.#account !== '' && account !== '' && account !== this.#account;
    [this.#user, this.#account] = [user, account || (isOther ? '' : this.#account)];
    if (isOther && !user) removeStored(SIGNED_IN);
    else if (isOtherAccount || (isOther && read(readStored(SIGNED_IN)).user !== user)) keepStored(SIGNED_IN, `${user} ${account}`.trim());
  }

  /** For the addresses that this page shows from now on. Other tabs read theirs anew. */
  tellAddresses(customer: CustomerModel): void {
    const known = this.#addresses;
    this.noteAddresses(customer);
    if (known.user && known.user === this.#addresses.user && known.text !== this.#addresses.text) keepStored(ADDRESSES, `${known.user} ${Date.now()}`);
  }

  /** What this page has just read says nothing new to others. */
  noteAddresses({ id, addresses }: CustomerModel): void {
    this.#addresses = { user: String(id ?? ''), text: textOf(addresses) };
  }

  onChange(act: { user(): void; account(): void; addresses(): void }): void {
    window.addEventListener('storage', ({ key, newValue }) => {
      if (key === ADDRESSES && this.#user && read(newValue).user === this.#user) act.addresses();
      if (key !== SIGNED_IN) return;
      const { user, account } = read(newValue);
      if (user !== this.#user) act.user();
      else if (account && this.#account && account !== this.#account) act.account();
    });
  }
}

function read(text: string | null): { user: string; account: string } {
  const [user = '', account = ''] = (text ?? '').split(' ');
  return { user, account };
}

/** Windows tell each other the same address with and without its empty fields. */
function textOf(addresses: readonly AddressModel[]): string {
  const lines = addresses.map(({ id, street_address, apt, city, state, zipcode, recipient_name, delivery_note }) =>
    [id, street_address, apt, city, state, zipcode, recipient_name, delivery_note].map(part => part ?? '').join('|'),
  );
  return lines.toSorted().join('\n');
}
