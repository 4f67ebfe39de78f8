import { Component, inject } from '@angular/core';
import { WayToDirective } from '../../host/way_to';
import { CustomerManager } from '../customer_manager';

/** One line that says who is signed in, or leads to the login page. */
@Component({
  selector: 'ov-customer-login-status',
  imports: [WayToDirective],
  templateUrl: './customer_login_status.html',
  styleUrl: './customer_login_status.css',
})
export class CustomerLoginStatusComponent {
  protected readonly manager = inject(CustomerManager);
}
