import { Component } from '@angular/core';
import { PictureNode } from './picture_node';
import { VisibleName } from '../../../../common/ui/visible_name';

@Component({
  selector: 'ov-brand-card-node',
  imports: [VisibleName],
  template: `
    @if (node()) {
      <button type="button" class="ov-tile ov-brand-card" [attr.id]="params().id" [attr.aria-label]="params().title || null" (click)="imageClicked()">
        <span ovVisibleName
          ><span class="ov-brand-stage">
            @if (params().logo_url; as logo) {
              <img
                class="ov-tile-picture"
                loading="lazy"
                [class.ov-has-loaded]="didImageLoad()"
                [alt]="params().title || 'Brand Card'"
                [style]="nodeInnerStyle()"
                [attr.src]="logo"
                (load)="imageLoaded()"
              />
            } @else {
              <span class="ov-brand-name" role="heading" aria-level="3">{{ params().title }}</span>
            }
          </span>
          <span class="ov-brand-count">{{ params().product_count }} Products</span></span
        >
      </button>
    }
  `,
  styleUrls: ['./tile.css', './brand_card_node.css'],
})
export class BrandCardNodeComponent extends PictureNode {}
