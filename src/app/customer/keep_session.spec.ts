import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { expect, it } from 'vitest';
import { Session } from '../../common/customer/session';
import { SignedInUser } from '../../common/customer/signed_in_user';
import { FakePhone } from '../bridge/fake_phone.testing';
import { PHONE } from '../bridge/phone';
import { keepSession } from './keep_session';

it('keeps the newest session, whoever signs in and also when the same customer does again', async () => {
  const log: string[] = [];
  const id = signal<number | undefined>(undefined);
  const note = (line: string) => async () => void log.push(`${line} ${id()}`);
  const phone = new FakePhone({ session: { restore: note('restore'), save: note('save'), forget: note('forget') } });
  const session: Pick<Session, 'showSignIn'> = { showSignIn: isBack => isBack };
  TestBed.configureTestingModule({
    providers: [
      { provide: PHONE, useValue: phone },
      { provide: SignedInUser, useValue: { id } },
      { provide: Session, useValue: session },
    ],
  });
  TestBed.runInInjectionContext(keepSession);
  const signIn = (somebody: number | undefined) => {
    id.set(somebody);
    TestBed.tick();
  };
  signIn(undefined);
  signIn(1);
  await session.showSignIn!(Promise.resolve());
  signIn(2);
  signIn(undefined);
  expect(log).toEqual(['save 1', 'save 1', 'save 2', 'forget undefined']);
});
