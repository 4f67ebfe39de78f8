import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { expect, it } from 'vitest';
import { CART_STORE } from '../../common/cart_store';
import { Session } from '../../common/customer/session';
import { SignedInUser } from '../../common/customer/signed_in_user';
import { FakePhone } from '../bridge/fake_phone.testing';
import { PHONE } from '../bridge/phone';
import { keepSession } from './keep_session';

it('keeps the newest session: of a cart before anybody signs in, of whoever does, and also when the same customer does again', async () => {
  const log: string[] = [];
  const id = signal<number | undefined>(undefined);
  const note = (line: string) => async () => void log.push(`${line} ${id()}`);
  const phone = new FakePhone({ session: { restore: note('restore'), save: note('save'), forget: note('forget') } });
  const lines = signal({ count: 0, isChanging: false });
  const cart = { isCartEmpty: () => lines().count === 0, isChanging: () => lines().isChanging };
  const session: Pick<Session, 'showSignIn'> = { showSignIn: isBack => isBack };
  TestBed.configureTestingModule({
    providers: [
      { provide: PHONE, useValue: phone },
      { provide: SignedInUser, useValue: { id } },
      { provide: Session, useValue: session },
      { provide: CART_STORE, useValue: cart },
    ],
  });
  TestBed.runInInjectionContext(keepSession);
  const signIn = (somebody: number | undefined) => {
    id.set(somebody);
    TestBed.tick();
  };
  signIn(undefined);
  for (const isChanging of [true, false]) {
    lines.set({ count: 1, isChanging });
    TestBed.tick();
    expect(log).toHaveLength(isChanging ? 0 : 1);
  }
  signIn(1);
  await session.showSignIn!(Promise.resolve());
  signIn(2);
  signIn(undefined);
  expect(log).toEqual(['save undefined', 'save 1', 'save 1', 'save 2', 'forget undefined']);
});
