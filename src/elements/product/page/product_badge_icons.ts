import { booleanAttribute, Component, computed, inject, input } from '@angular/core';
import { type Badge, type ProductRecord } from '../../../platform/records/product_records';
import { SafeHtmlPipe } from '../../../common/markup/safe_html_pipe';
import { type ProductModel } from '../../../common/products/product_model';
import { ElementsActionsService } from '../../../common/actions/elements_actions_service';
import { fromJson } from '../../../common/ui/from_json';
import { MerchantColors } from '../../../common/ui/theme/merchant_colors';
import { followedProduct } from '../followed_product';
import { badgeLabel } from '../marks/badge_texts';
import { TooltipDirective } from '../../../common/ui/tooltip/tooltip';

const MOST = 3;

/** The groups that the chosen option belongs to. Each leads to the rest of its group. */
@Component({
  selector: 'ov-product-badge-icons',
  imports: [SafeHtmlPipe, TooltipDirective],
  hostDirectives: [MerchantColors],
  template: `
    @for (badge of badges(); track $index) {
      <button
        type="button"
        class="ov-badge-icon"
        [attr.aria-label]="badge.name"
        [ovTooltip]="isHorizontalView() ? null : badge.label"
        (click)="openGroup(badge.record)"
      >
        <span [innerHTML]="badge.record.badge_html | safeHtml"></span>
        @if (isHorizontalView()) {
          <span class="ov-badge-label">{{ badge.label }}</span>
        }
      </button>
    }
  `,
  styleUrls: ['../look.css', './product_badge_icons.css'],
  host: { '[class.ov-is-row]': 'isHorizontalView()' },
})
export class ProductBadgeIconsComponent {
  private readonly actions = inject(ElementsActionsService);

  readonly product = input(undefined, { transform: fromJson<ProductRecord | ProductModel> });
  readonly isHorizontalView = input(false, { transform: booleanAttribute });

  private readonly model = followedProduct(this.product);
  protected readonly badges = computed(() =>
    (this.model()?.badgesWithIcon ?? []).slice(0, MOST).map(record => ({
      record,
      label: badgeLabel(record),
      name: `${record.group_label || record.group_name} group item`,
    })),
  );

  protected openGroup({ group_id, group_name }: Badge): void {
    this.actions.performActions([{ type: 'openProducts', params: { query_params: { filtered_group_id: group_id }, title: group_name } }]);
  }
}
