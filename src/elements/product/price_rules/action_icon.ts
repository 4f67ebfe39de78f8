import { Component, input } from '@angular/core';
import { mdiCart, mdiGestureTapButton, mdiTicketPercentOutline } from '@mdi/js';
import { findAction, type ActionName } from '../../../common/actions/action_table';
import { Icon } from '../../../common/ui/icon/icon';
import { type PriceRuleAction } from './price_rule_records';

const ICONS: Partial<Record<ActionName, string>> = { addToCart: mdiCart, useCoupon: mdiTicketPercentOutline };

/** What kind of thing the button around it does. */
@Component({
  selector: 'ov-action-icon',
  imports: [Icon],
  template: `<ov-icon [class.ov-primary-alt-color]="forceColor()" [path]="icon()" />`,
  styles: `
    :host {
      display: inline-flex;
    }
    ov-icon {
      width: 20px;
      height: 20px;
    }
  `,
})
export class ActionIconComponent {
  readonly action = input<Partial<PriceRuleAction>>();
  readonly forceColor = input(true);

  protected icon(): string {
    return ICONS[findAction(this.action()?.type ?? '') ?? 'noAction'] ?? mdiGestureTapButton;
  }
}
