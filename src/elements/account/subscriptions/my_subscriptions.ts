import { Component, computed, effect, inject, linkedSignal, signal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatDialog } from '@angular/material/dialog';
import { MatSlideToggle, type MatSlideToggleChange } from '@angular/material/slide-toggle';
import { firstValueFrom } from 'rxjs';
import { ElementsConfigManager } from '../../../platform/configuration/elements_config_manager';
import { sameId } from '../../../platform/records/same_id';
import { openDialog } from '../../../common/dialogs/open_dialog';
import { LoadFailed } from '../../../common/loading/load_failed';
import { loaded } from '../../../common/loading/loaded';
import { subscriptions } from './subscription_calls';
import { ElementsActionsService } from '../../../common/actions/elements_actions_service';
import { Host } from '../../../common/host/host';
import { SarvikApiService } from '../../../common/api/sarvik_api_service';
import { ContentLoadingPlaceholderComponent } from '../../../common/ui/content_loading_placeholder';
import { ProfilePageService } from '../profile/profile_page_service';
import { MySubscriptionPopUpComponent } from './my_subscription_pop_up';
import { OvCurrencyPipe } from './ov_currency_pipe';
import { deliveryText, nextBillText, paymentText, type SubscriptionRecord } from './subscription';

/** The shopper's wine clubs at this store or its chain. Each can be switched off and on again. */
@Component({
  selector: 'ov-my-subscriptions',
  imports: [ContentLoadingPlaceholderComponent, LoadFailed, MatButton, MatSlideToggle, OvCurrencyPipe],
  templateUrl: './my_subscriptions.html',
  styleUrls: ['../../../common/lists/list.css', './my_subscriptions.css'],
})
export class MySubscriptionsComponent {
  private readonly sarvik = inject(SarvikApiService);
  private readonly configManager = inject(ElementsConfigManager);
  private readonly actions = inject(ElementsActionsService);
  private readonly host = inject(Host);
  private readonly dialog = inject(MatDialog);

  protected readonly answer = loaded({
    for: () => this.configManager.mainMerchantId,
    ask: merchantId => subscriptions(this.sarvik).list(`${merchantId}_merchant`),
  });
  private readonly records = linkedSignal(() => this.answer.value() ?? []);
  protected readonly clubs = computed(() => this.records().filter(({ is_wine_club }) => is_wine_club));
  private readonly isSwitching = signal(false);
  protected readonly isLoading = computed(() => this.isSwitching() || this.answer.state() === 'loading');

  protected readonly deliveryText = deliveryText;
  protected readonly nextBillText = nextBillText;
  protected readonly paymentText = paymentText;

  constructor() {
    const profile = inject(ProfilePageService);
    effect(() => {
      if (this.answer.value()) profile.setItemsCount(this.clubs().length);
    });
  }

  protected async switchClub(club: SubscriptionRecord, { source }: MatSlideToggleChange): Promise<void> {
    const question = openDialog(this.dialog, MySubscriptionPopUpComponent, {
      data: { isClubActive: club.active },
      width: '342px',
      panelClass: 'address-selector-dialog-container',
    });
    if (!(await firstValueFrom(question.afterClosed()))) {
      source.checked = !!club.active;
      return;
    }
    this.isSwitching.set(true);
    try {
      this.records.set(await this.#change(club));
    } catch (reason) {
      this.actions.showMessage('Error', reason);
      // The answer alone may be lost, and nobody is to think that he still pays, or no longer.
      this.answer.reload();
    }
    this.isSwitching.set(false);
  }

  /** Answers all subscriptions as they are afterwards. */
  async #change({ id, active }: SubscriptionRecord): Promise<SubscriptionRecord[]> {
    if (active) return subscriptions(this.sarvik).end(id);
    const changed = await subscriptions(this.sarvik).resume(id);
    return this.records().map(record => (sameId(record.id, id) ? changed : record));
  }

  protected goToClubs(): void {
    this.host.go({ to: 'clubs' });
  }
}
