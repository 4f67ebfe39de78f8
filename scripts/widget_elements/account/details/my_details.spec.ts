import { TestBed } from '@angular/core/testing';
import { expect, it, vi } from 'vitest';
import { ElementsActionsService } from '../../../common/actions/elements_actions_service';
import { CustomerManager } from '../../../common/customer/customer_manager';
import { CustomerModel } from '../../../common/customer/customer_model';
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
