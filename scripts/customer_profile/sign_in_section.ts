import { Component, input } from '@angular/core';
import { type Id } from '../../web_platform/records/product_records';
import { LoginSelectorComponent } from '../widget_elements/account/login/login_selector';

/** What the panel shows while nobody is signed in. The page hears of a sign-in from `CustomerManager`, whichever way it went. */
@Component({
  selector: 'ov-sign-in-section',
  imports: [LoginSelectorComponent],
  template: `<ov-login-login-selector />`,
  styles: ':host { display: block; padding: 24px 16px }',
})
export class SignInSection {
  readonly merchantId = input<Id>();
  readonly logo = input<string>();
  /** What the merchant says to who might sign up. */
  readonly signupMessage = input<string>();
}
