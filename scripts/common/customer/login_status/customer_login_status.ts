import { Component, inject } from '@angular/core';
import { CustomerManager } from '../customer_manager';

/** One line that says who is signed in, or leads to the login page. */
@Component({
  selector: 'ov-customer-login-status',
  templateUrl: './customer_login_status.html',
  styleUrl: './customer_login_status.css',
})
export class CustomerLoginStatusComponent {
  protected readonly manager = inject(CustomerManager);
  protected readonly loginPage = `${window.location.origin}/login`;
}
