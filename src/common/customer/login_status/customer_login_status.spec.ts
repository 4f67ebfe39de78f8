import { TestBed } from '@angular/core/testing';
import { expect, it } from 'vitest';
import { ElementsConfigManager } from '../../../platform/configuration/elements_config_manager';
import { followed } from '../../followed';
import { CustomerManager } from '../customer_manager';
import { CustomerModel } from '../customer_model';
import { CustomerLoginStatusComponent } from './customer_login_status';

it('waits, then offers to sign in, then greets', async () => {
  const manager = new CustomerManager({} as never, {} as never);
  TestBed.configureTestingModule({
    providers: [
      { provide: CustomerManager, useValue: followed(manager, manager.revision) },
      { provide: ElementsConfigManager, useValue: {} },
    ],
  });
  const fixture = TestBed.createComponent(CustomerLoginStatusComponent);
  const page = fixture.nativeElement as HTMLElement;
  await fixture.whenStable();
  expect(page.querySelector('[aria-label=Loading]')).toBeTruthy();

  manager.updateCustomer();
  await fixture.whenStable();
  expect(page.querySelector<HTMLAnchorElement>('[data-hook=login-link] a')!.href).toBe(`${window.location.origin}/login`);

  manager.updateCustomer(new CustomerModel({ id: 1, name: 'Ann' }));
  await fixture.whenStable();
  expect(page.querySelector('[data-hook=customer-greeting]')!.textContent).toBe('Hi, Ann');

  manager.customer.name = 'Anna';
  manager.revision.bump();
  await fixture.whenStable();
  expect(page.textContent).toBe('Hi, Anna');
});
