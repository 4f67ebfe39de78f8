import { TestBed } from '@angular/core/testing';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { type ProductRecord } from '../../../platform/records/product_records';
import { customerManager } from '../../../common/application/window_services';
import { AddressManager } from '../../../common/addresses/address_manager';
import { CustomerModel } from '../../../common/customer/customer_model';
import { provideAnswers, showComponent } from '../show_component.testing';
import { OfferTypeOffersContainerComponent } from './offer_type_offers_container';
import { isUnderElement } from './modal_location';

const product: ProductRecord = { id: 5, merchants: [{ merchant_id: 7 }], option: { option_id: 1 } };
const offer = (address: string) => [{ type_html: '<b>Delivery</b>', description_html: `To ${address}<img src=x onerror="steal()">`, price_html: '$5' }];

describe('the offers at an address', () => {
  let offers: (question: { address: string; option_id: number }) => unknown;

  const show = async (stored: string | null, location: () => unknown = () => ({ city: 'New York', zip: '10024', country_code: 'US' })) => {
    const asked = provideAnswers({ offers: (question: never) => offers(question), location_data: location });
    vi.spyOn(TestBed.inject(AddressManager), 'getLastLocation').mockResolvedValue({ address: stored, addressObj: null });
    const shown = await showComponent(OfferTypeOffersContainerComponent, { product, optionId: 1 });
    return { ...shown, asked };
  };

  beforeEach(() => {
    customerManager().updateCustomer(new CustomerModel());
    vi.restoreAllMocks();
    offers = ({ address }) => offer(address);
  });

  it.each([
    { stored: '1 Main St', text: 'To 1 Main St' },
    { stored: null, text: 'To New York 10024 US' },
  ])('shows them for the address chosen last ($stored), else for where the connection comes from', async ({ stored, text }) => {
    const { textOf, find } = await show(stored);
    await vi.waitFor(() => expect(textOf('offer-description')).toBe(text));
    expect(find('offer-description')!.innerHTML).not.toContain('onerror');
  });

  it('follows the customer who signs in, moves and leaves, and the newest option', async () => {
    const { page, set, textOf, asked } = await show('1 Main St');
    customerManager().updateCustomer(new CustomerModel({ id: 3, default_address: { full_address: '9 Home Rd' } }));
    await vi.waitFor(() => expect(textOf('offer-description')).toBe('To 9 Home Rd'));
    await set({ optionId: 2 });
    expect(asked.at(-1)!.parameters).toEqual({ address: '9 Home Rd', option_id: 2 });
    customerManager().updateCustomer(new CustomerModel({ id: 3, default_address: { full_address: '5 New Rd' } }));
    await vi.waitFor(() => expect(textOf('offer-description')).toBe('To 5 New Rd'));
    vi.spyOn(TestBed.inject(AddressManager), 'getLastLocation').mockResolvedValue({ address: null, addressObj: null });
    customerManager().updateCustomer(new CustomerModel());
    await vi.waitFor(() => expect(textOf('offer-description')).toBe('To New York 10024 US'));
    expect(page.textContent).not.toContain('5 New Rd');
  });

  it('keeps the address of a customer who signs in while the connection is looked up', async () => {
    let answer!: (location: unknown) => void;
    const shown = show(null, () => new Promise(resolve => (answer = resolve)));
    await vi.waitFor(() => expect(answer).toBeDefined());
    customerManager().updateCustomer(new CustomerModel({ id: 3, default_address: { full_address: '9 Home Rd' } }));
    const { textOf } = await shown;
    answer({ city: 'New York' });
    // The guess would change the address in this very moment.
    await new Promise(resolve => setTimeout(resolve, 50));
    await vi.waitFor(() => expect(textOf('offer-description')).toBe('To 9 Home Rd'));
  });

  it('says when nothing is offered there, and lets the shopper try again when the server fails', async () => {
    offers = () => [];
    const { page, set, press, find } = await show('1 Main St');
    await vi.waitFor(() => expect(page.textContent).toContain('This store has no offers for your address.'));
    offers = () => Promise.reject(new Error('down'));
    await set({ optionId: 2 });
    offers = ({ address }) => offer(address);
    await press('Try again');
    expect(find('offer-type')).not.toBeNull();
  });

  it('asks for the address when nobody knows where the shopper is', async () => {
    vi.spyOn(console, 'warn').mockReturnValue();
    const { page } = await show(null, () => Promise.reject(new Error('down')));
    await vi.waitFor(() => expect(page.querySelector('button')?.textContent.trim()).toBe('Enter your address'));
  });
});

it.each([
  [1, true],
  ['1', true],
  [0, false],
  ['center', false],
  [null, false],
])('modal-location %j opens under the link: %s', (location, isUnder) => {
  expect(isUnderElement(location)).toBe(isUnder);
});
