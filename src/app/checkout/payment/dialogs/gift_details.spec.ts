import { TestBed } from '@angular/core/testing';
import { expect, it, vi } from 'vitest';
import { FOR_BOTTLES, FOR_CARDS } from '../../../../common/ordering/choose/gift_recipient';
import { GiftDetails } from './gift_details';

const CLARA = { is_a_gift: true, name: 'Clara', phone_number: '2125550100', email: 'clara@example.com', note: '' };

it.each([
  ['keeps the email address of the friend on show', [...FOR_BOTTLES, ...FOR_CARDS], CLARA.email],
  ['forgets one that has no field, as the gift may be for somebody else by now', FOR_BOTTLES, ''],
])('%s', async (_, needed, email) => {
  const fixture = TestBed.createComponent(GiftDetails);
  fixture.componentRef.setInput('given', CLARA);
  fixture.componentRef.setInput('needed', needed);
  const closed = vi.fn();
  fixture.componentInstance.closed.subscribe(closed);
  await fixture.whenStable();
  (fixture.nativeElement as HTMLElement).querySelector<HTMLButtonElement>('[type=submit]')!.click();
  expect(closed).toHaveBeenCalledExactlyOnceWith({ ...CLARA, email });
});
