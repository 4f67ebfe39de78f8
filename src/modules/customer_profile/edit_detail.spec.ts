import { TestBed } from '@angular/core/testing';
import { expect, it, vi } from 'vitest';
import { provideElementServices } from '../../common/application/element_services';
import { CustomerManager } from '../../common/customer/customer_manager';
import { CustomerModel } from '../../common/customer/customer_model';
import { EditDetail } from './edit_detail';

it('saves no birthday for who only presses "Save"', async () => {
  const customers = { customer: new CustomerModel({ id: 7 }), updateDetails: vi.fn(async () => undefined) };
  TestBed.configureTestingModule({ providers: [provideElementServices(), { provide: CustomerManager, useValue: customers }] });
  const fixture = TestBed.createComponent(EditDetail);
  fixture.componentRef.setInput('name', 'date_of_birth');
  await fixture.whenStable();
  const page = fixture.nativeElement as HTMLElement;
  page.querySelector<HTMLElement>('[type=submit]')!.click();
  await fixture.whenStable();
  expect(page.querySelector('[role=alert]')?.textContent).toBe('Please Enter Valid Birthday');
  expect(customers.updateDetails).not.toHaveBeenCalled();
});

it('saves no birthday whose day is still to be chosen', async () => {
  const customers = { customer: new CustomerModel({ id: 7, date_of_birth: '1990-03-31' }), updateDetails: vi.fn(async () => undefined) };
  TestBed.configureTestingModule({ providers: [provideElementServices(), { provide: CustomerManager, useValue: customers }] });
  const fixture = TestBed.createComponent(EditDetail);
  fixture.componentRef.setInput('name', 'date_of_birth');
  await fixture.whenStable();
  const page = fixture.nativeElement as HTMLElement;
  const [day, month] = page.querySelectorAll('select');
  const choose = async (list: HTMLSelectElement, value: string) => {
    list.value = value;
    list.dispatchEvent(new Event('change'));
    await fixture.whenStable();
    page.querySelector<HTMLElement>('[type=submit]')!.click();
    await fixture.whenStable();
  };
  await choose(month!, '2');
  expect(customers.updateDetails).not.toHaveBeenCalled();
  await choose(day!, '28');
  expect(customers.updateDetails).toHaveBeenCalledExactlyOnceWith({ date_of_birth: '1990-02-28' });
});
