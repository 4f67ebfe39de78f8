import { Component, computed, inject, input, output } from '@angular/core';
import { MatCheckbox } from '@angular/material/checkbox';
import { BusinessIconService } from '../business/business_icon_service';
import { type MarkerType } from '../business/marker_svgs';
import { Icon } from '../../../common/ui/icon/icon';

/** Says what the markers mean, and filters by it. The host keeps the selection. */
@Component({
  selector: 'ov-map-legend',
  imports: [Icon, MatCheckbox],
  template: `
    @for (type of types(); track type.key) {
      <mat-checkbox [checked]="selectedKeys().includes(type.key)" (change)="set(type.key, $event.checked)">
        <span class="ov-store-type"><ov-icon [path]="type.legendIcon" [class]="type.class" />{{ type.label }}</span>
      </mat-checkbox>
    }
  `,
  styleUrl: '../../../common/merchants/store_types.css',
  styles: `
    .ov-primary-alt-color {
      color: var(--ov-action-text);
    }
    .default-icon {
      color: #6b6b70;
    }
  `,
  host: { role: 'group', 'aria-label': 'Business types' },
})
export class MapLegendComponent {
  private readonly icons = inject(BusinessIconService);

  readonly selectedKeys = input<readonly MarkerType[]>([]);
  // the name that templates use
  readonly onSetSelected = output<MarkerType[]>();

  protected readonly types = computed(() => this.icons.getBusinessTypes());

  protected set(key: MarkerType, isChecked: boolean): void {
    const selected = this.selectedKeys();
    this.onSetSelected.emit(isChecked ? [...new Set([...selected, key])] : selected.filter(other => other !== key));
  }
}
