import { TestBed } from '@angular/core/testing';
import { expect, it } from 'vitest';
import { ElementsConfigManager } from '../../../platform/configuration/elements_config_manager';
import { CustomerManager } from '../../../common/customer/customer_manager';
import { CustomerModel } from '../../../common/customer/customer_model';
import { ProfilePageStoreCreditComponent } from './store_credit';

const POINTS = { store_credit_points_mode: true, store_credit_points_factor: 100 };

it.each([
  { balance: 25, rules: { minimum_store_credit_amount: 100 }, texts: ['$25', '25', 'Keep shopping, you need $75 more to start using your store credit.'] },
  { balance: 120, rules: { minimum_store_credit_amount: 100 }, texts: ['$120', '100', undefined] },
  { balance: 10, rules: {}, texts: ['$10', '100', undefined] },
  { balance: 0.1, rules: { minimum_store_credit_amount: 0.3 }, texts: ['$0.1', '33', 'Keep shopping, you need $0.2 more to start using your store credit.'] },
  {
    balance: 0,
    rules: { store_credit: { ...POINTS, minimum_store_credit_amount: 500 } },
    texts: ['0 Points 1 Point = $0.01', '0', 'Start shopping, you need 500 Points more to start using your store credit.'],
  },
  { balance: 7, rules: { store_credit_points_mode: true }, texts: ['7 Points', '100', undefined] },
])('with $balance and $rules shows $texts', async ({ balance, rules, texts }) => {
  const customer = Object.assign(new CustomerModel({ id: 1 }), { storeCredits: balance });
  TestBed.configureTestingModule({
    providers: [
      { provide: CustomerManager, useValue: { customer, loggedIn: true } },
      { provide: ElementsConfigManager, useValue: { currentMerchant: { id: 7, ...rules } } },
    ],
  });
  const fixture = TestBed.createComponent(ProfilePageStoreCreditComponent);
  await fixture.whenStable();
  const page = fixture.nativeElement as HTMLElement;
  const textOf = (hook: string) => page.querySelector(`[data-hook=${hook}]`)?.textContent.replace(/\s+/g, ' ').trim();
  expect([textOf('store-credit-balance'), page.querySelector('[role=progressbar]')!.getAttribute('aria-valuenow'), textOf('store-credit-details')]).toEqual(
    texts,
  );
});
