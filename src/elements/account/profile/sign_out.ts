import { inject, Injectable, signal } from '@angular/core';
import { ElementsActionsService } from '../../../common/actions/elements_actions_service';
import { CustomerManager } from '../../../common/customer/customer_manager';
import { ProfilePageService } from './profile_page_service';

@Injectable({ providedIn: 'root' })
export class SignOut {
  private readonly customers = inject(CustomerManager);
  private readonly actions = inject(ElementsActionsService);
  private readonly profile = inject(ProfilePageService);
  readonly isRunning = signal(false);

  /** A refusal is told: on a shared computer the account would stay open unnoticed. */
  async signOut(): Promise<void> {
    this.isRunning.set(true);
    try {
      await this.customers.signOut();
    } catch (reason) {
      return this.actions.showMessage('Error', reason);
    } finally {
      this.isRunning.set(false);
    }
    if (this.profile.isProfilePage) this.profile.leaveItem();
    this.customers.afterCustomerSignOut();
  }
}
