import { TestBed } from '@angular/core/testing';
import { expect, it, vi } from 'vitest';
import { ElementsActionsService } from '../../core/actions/elements_actions_service';
import { CustomerManager } from '../../core/customer/customer_manager';
import { CustomerModel } from '../../core/customer/customer_model';
import { OwnBusiness } from '../users/business_entity';
import { ProfilePageMyDetailsComponent } from './my_details';

it.each(['1986-04-12', '1986-04-12T00:00:00.000Z', '1986-04-12T23:30:00.000Z'])('saves a new name and leaves the birthday %s alone', async date_of_birth => {
  const updateDetails = vi.fn(async () => undefined);
  const customer = Object.assign(new CustomerModel({ id: 1 }), { name: 'Ada', phone_number: '2125550142', date_of_birth });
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
  expect(page.querySelector<HTMLInputElement>('[data-hook=date-of-birth]')!.value).toBe('4/12/1986');
  const name = page.querySelector<HTMLInputElement>('[data-hook=name]')!;
  name.value = 'Ada Merlot';
  name.dispatchEvent(new Event('input'));
  page.querySelector<HTMLElement>('[data-hook=save-changes]')!.click();
  expect(updateDetails).toHaveBeenCalledExactlyOnceWith({ name: 'Ada Merlot' });
});
