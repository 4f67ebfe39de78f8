import { Component, output } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { type BusinessUserType } from './login_flow';

@Component({
  selector: 'ov-login-user-type',
  imports: [MatButton],
  template: `
    <div class="ov-form-pair">
      <button type="button" matButton="outlined" class="ov-form-button" data-hook="sales-rep-button" (click)="userTypeSelected.emit('distributor_user')">
        I'm a Sales Rep
      </button>
      <button type="button" matButton="outlined" class="ov-form-button" data-hook="customer-button" (click)="userTypeSelected.emit('merchant_app_user')">
        I'm a Customer
      </button>
    </div>
  `,
  styleUrl: '../../../common/forms/form.css',
})
export class LoginUserTypeComponent {
  readonly userTypeSelected = output<BusinessUserType>();
}
