import { Component, Injector, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { expect, it } from 'vitest';
import { SignedInUser } from '../../../common/customer/signed_in_user';
import { LoginSelectorComponent } from './login_selector';
import { SignInAgain } from './sign_in_again';

@Component({ selector: 'ov-login-login-selector', template: '' })
class NoForm {}

it('closes when somebody else has signed in, for whom the page does not wait', async () => {
  const id = signal<number | undefined>(1);
  TestBed.configureTestingModule({ providers: [{ provide: SignedInUser, useValue: { id } }] });
  TestBed.overrideComponent(SignInAgain, { remove: { imports: [LoginSelectorComponent] }, add: { imports: [NoForm] } });
  const isClosed = SignInAgain.open(TestBed.inject(Injector), new Promise(() => undefined)).then(() => 'closed');
  TestBed.tick();
  id.set(2);
  TestBed.tick();
  expect(await Promise.race([isClosed, new Promise(resolve => setTimeout(resolve, 2000, 'open'))])).toBe('closed');
});
