import { Component, inject } from '@angular/core';
import { LoadFailed } from '../../../common/loading/load_failed';
import { CustomerLists } from '../../product_lists/customer_lists';

/** For a shopper without lists. Those of everybody else are entries of the menu, and lead to the shop. */
@Component({
  selector: 'ov-profile-page-my-lists',
  imports: [LoadFailed],
  template: `
    @if (lists.answer.value() && !lists.lists().length) {
      <p class="ov-list-note">You have no lists yet. The pin on a product puts it into one.</p>
    }
    <ov-load-failed [of]="lists.answer">Your lists could not be loaded.</ov-load-failed>
  `,
  styleUrl: '../../../common/lists/list.css',
})
export class ProfilePageMyListsComponent {
  protected readonly lists = inject(CustomerLists);
}
