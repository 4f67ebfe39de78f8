import { afterNextRender, afterRenderEffect, Component, computed, type ElementRef, inject, viewChild } from '@angular/core';
import { mdiShuffle } from '@mdi/js';
import { type CustomerModel } from '../../common/customer/customer_model';
import { creditRules, formatStoreCredit } from '../../common/customer/store_credit';
import { Icon } from '../../common/ui/icon/icon';
import { type MerchantRecord } from '../../platform/records/merchant_model';
import { AppConfigService } from '../config/app_config_service';
import { AppShell } from '../shell/app_shell';
import { glyphOf } from './menu_tab';
import { SideMenuService } from './side_menu_service';
import { VisibleName } from '../../common/ui/visible_name';

/** What the customer has, and how much it takes to use it. */
function storeCreditText(customer: CustomerModel, merchant: MerchantRecord): string {
  const rules = creditRules(merchant);
  const credit = formatStoreCredit(customer.storeCredits ?? 0, rules);
  if (customer.hasReachedMinimumCredits(merchant)) return credit;
  return `${credit.replace(/^\$| Points$/g, '')} / ${formatStoreCredit(Number(rules.minimum_store_credit_amount) || 0, rules)}`;
}

/** Slides in from the left over the current screen, which waits behind it. */
@Component({
  selector: 'ov-side-menu',
  imports: [VisibleName, Icon],
  templateUrl: './side_menu.html',
  styleUrls: ['./count_badge.css', '../shell/outlined_button.css', './side_menu.css'],
})
export class SideMenu {
  protected readonly menu = inject(SideMenuService);
  protected readonly config = inject(AppConfigService);
  protected readonly shell = inject(AppShell);
  private readonly dialog = viewChild.required<ElementRef<HTMLDialogElement>>('dialog');

  protected readonly icons = { mdiShuffle };
  protected readonly glyphOf = glyphOf;
  protected readonly storeCredit = computed(() => {
    const [customer, merchant] = [this.shell.customer(), this.shell.merchant()];
    return merchant && customer.storeCredits && this.config.shows('missing_store_credit') ? storeCreditText(customer, merchant) : undefined;
  });

  constructor() {
    // A tap beside the menu. Keys have Escape.
    afterNextRender(() => {
      const dialog = this.dialog().nativeElement;
      dialog.addEventListener('click', ({ target }) => target === dialog && this.menu.closeLeft());
    });
    afterRenderEffect(() => {
      const dialog = this.dialog().nativeElement;
      if (this.menu.isOpen() && !dialog.open) dialog.showModal();
      else if (!this.menu.isOpen() && dialog.open) dialog.close();
    });
  }
}
