import { Component } from '@angular/core';

@Component({
  selector: 'ov-login-salesrep-signup',
  template: `<p class="ov-form-text" data-hook="salesrep-signup">You don’t have a Sales rep account yet, Please contact us to proceed.</p>`,
  styleUrl: '../../../common/forms/form.css',
})
export class SalesrepSignupComponent {}
