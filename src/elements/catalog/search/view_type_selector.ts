import { Component, inject } from '@angular/core';
import { mdiFormatListBulleted, mdiViewGrid } from '@mdi/js';
import { Navigation } from '../../../common/host/navigation';
import { RemoteStorageService } from '../../../common/services/remote_storage_service';
import { Icon } from '../../../common/ui/icon/icon';
import { VIEW_TYPE_KEY, type ViewType } from './view_type';

@Component({
  selector: 'ov-view-type-selector',
  imports: [Icon],
  template: `
    @for (style of itemStyles; track style.type) {
      @if (!$first) {
        <span class="ov-primary-color" aria-hidden="true">|</span>
      }
      <button type="button" class="ov-view-type" [attr.aria-label]="'Display items as ' + style.type" (click)="styleChanged(style.type)">
        <ov-icon [path]="style.icon" />
      </button>
    }
  `,
  styles: `
    :host {
      display: flex;
      align-items: center;
    }
    .ov-view-type {
      display: grid;
      place-items: center;
      width: 36px;
      height: 36px;
      border-radius: 50%;
      font-size: 14px;
      line-height: 1;
    }
    @media (hover: hover) {
      .ov-view-type:hover {
        background: var(--ov-action-tint);
        color: var(--ov-action-text);
      }
    }
    .ov-view-type:focus-visible {
      outline: var(--ov-focus, 2px solid var(--ov-action-text));
    }
  `,
})
export class ViewTypeSelectorComponent {
  private readonly storage = inject(RemoteStorageService);
  private readonly navigation = inject(Navigation);

  protected readonly itemStyles: readonly { type: ViewType; icon: string }[] = [
    { type: 'tiles', icon: mdiViewGrid },
    { type: 'list', icon: mdiFormatListBulleted },
  ];

  /** The address says it for the next page, the storage for all later ones. */
  styleChanged(type: ViewType): void {
    void this.storage.store(VIEW_TYPE_KEY, type);
    const address = new URL(window.location.href);
    address.searchParams.set('style', type);
    this.navigation.goTo(address.href);
  }
}
