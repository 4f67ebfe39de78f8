import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { expect, it, vi } from 'vitest';
import { ElementsActionsService } from '../../../common/actions/elements_actions_service';
import { CustomerManager } from '../../../common/customer/customer_manager';
import { CustomerModel } from '../../../common/customer/customer_model';
import { type CustomerRecord } from '../../../common/customer/customer_records';
import { OwnBusiness } from '../users/business_entity';
import { ProfilePageMyDetailsComponent } from './my_details';

it.each(['1986-04-12', '1986-04-12T00:00:00.000Z', '1986-04-12T23:30:00.000Z'])('saves a new name and leaves the birthday %s alone', async date_of_birth => {
  let answer!: () => void;
  const updateDetails = vi.fn(() => new Promise<void>(resolve => (answer = resolve)));
  const showMessage = vi.fn();
  const customer = Object.assign(new CustomerModel({ id: 1 }), { name: 'Ada', phone_number: '2125550142', date_of_birth });
  TestBed.configureTestingModule({
    providers: [
      { provide: CustomerManager, useValue: { customer, updateDetails } },
      { provide: OwnBusiness, useValue: {} },
      { provide: ElementsActionsService, useValue: { showMessage } },
    ],
  });
  const fixture = TestBed.createComponent(ProfilePageMyDetailsComponent);
  await fixture.whenStable();
  const page = fixture.nativeElement as HTMLElement;
  expect(page.querySelector<HTMLInputElement>('[data-hook=date-of-birth]')!.value).toBe('4/12/1986');
  const name = page.querySelector<HTMLInputElement>('[data-hook=name]')!;
  name.value = 'Ada Merlot';
  name.dispatchEvent(new Event('input'));
  const save = page.querySelector<HTMLElement>('[data-hook=save-changes]')!;
  save.click();
  save.click();
  expect(updateDetails).toHaveBeenCalledExactlyOnceWith({ name: 'Ada Merlot' });
  await fixture.whenStable();
  expect(showMessage, 'a second press tells no success of its own').not.toHaveBeenCalled();
  answer();
  await vi.waitFor(() => expect(showMessage).toHaveBeenCalledExactlyOnceWith('Success', 'Changes updated'));
});

it.each([
  ['phone', 'abc', 'Please Enter Valid Phone Number', { phone_number: '2125550199' }, '(212) 555-0199'],
  ['date-of-birth', '4/31/1986', 'Please Enter Valid Birthday', { date_of_birth: '1986-04-30' }, '4/30/1986'],
  ['date-of-birth', '4/30/86', 'Please Enter Valid Birthday', { date_of_birth: '1986-04-30' }, '1986-04-30'],
])('takes no %s "%s", and says so', async (field, wrong, text, sent, right) => {
  const updateDetails = vi.fn(async () => undefined);
  const customer = new CustomerModel({ id: 1, phone_number: '2125550142', date_of_birth: '1986-04-12' });
  TestBed.configureTestingModule({
    providers: [
      { provide: CustomerManager, useValue: { customer, updateDetails } },
      { provide: OwnBusiness, useValue: {} },
      { provide: ElementsActionsService, useValue: { showMessage: vi.fn() } },
    ],
  });
  const fixture = TestBed.createComponent(ProfilePageMyDetailsComponent);
  await fixture.whenStable();
  const page = fixture.nativeElement as HTMLElement;
  const enter = async (value: string) => {
    const input = page.querySelector<HTMLInputElement>(`[data-hook=${field}]`)!;
    input.value = value;
    for (const type of ['input', 'change']) input.dispatchEvent(new Event(type));
    page.querySelector<HTMLElement>('[data-hook=save-changes]')!.click();
    await fixture.whenStable();
  };
  await enter(wrong);
  expect([page.querySelector('[role=alert]')?.textContent, updateDetails.mock.calls.length]).toEqual([text, 0]);
  await enter(right);
  expect(page.querySelector('[role=alert]')).toBeNull();
  expect(updateDetails).toHaveBeenCalledExactlyOnceWith(sent);
});

it('keeps what is typed when the record comes late, and greets another customer with theirs', async () => {
  const customer = signal(new CustomerModel({ id: 1, name: 'Ada' }));
  const manager = {
    get customer() {
      return customer();
    },
  };
  TestBed.configureTestingModule({
    providers: [
      { provide: CustomerManager, useValue: manager },
      { provide: OwnBusiness, useValue: {} },
      { provide: ElementsActionsService, useValue: {} },
    ],
  });
  const fixture = TestBed.createComponent(ProfilePageMyDetailsComponent);
  const field = (name: string) => (fixture.nativeElement as HTMLElement).querySelector<HTMLInputElement>(`[data-hook=${name}]`)!;
  const arrives = async (record: CustomerRecord) => {
    customer.set(new CustomerModel(record));
    await fixture.whenStable();
    return [field('name').value, field('phone').value];
  };
  await fixture.whenStable();
  field('name').value = 'Ada Merlot';
  field('name').dispatchEvent(new Event('input'));
  expect(await arrives({ id: 1, name: 'Ada L.', phone_number: '2125550142' })).toEqual(['Ada Merlot', '2125550142']);
  expect(await arrives({ id: 2, name: 'Bruno' })).toEqual(['Bruno', '']);
});
