import { Component, input } from '@angular/core';
import { SafeHtmlPipe } from '../../../common/markup/safe_html_pipe';
import { type Brand } from './result_page';

/** Introduces the maker whose products were searched. */
@Component({
  selector: 'ov-brand-section',
  imports: [SafeHtmlPipe],
  template: `
    @if (brand().logo_image_url; as logo) {
      <img class="ov-brand-logo" [src]="logo" [alt]="brand().name ?? ''" />
    }
    <div class="ov-brand-texts">
      @if (brand().name; as name) {
        <div class="ov-brand-caption">Brand</div>
        <div class="ov-brand-name">{{ name }}</div>
      }
      @if (brand().description; as description) {
        <div class="ov-brand-description" [innerHTML]="description | safeHtml"></div>
      }
    </div>
  `,
  styles: `
    :host {
      display: flex;
      gap: 20px;
      align-items: center;
      margin-block-end: 28px;
      font-size: 14px;
      line-height: 20px;
    }
    .ov-brand-logo {
      flex: none;
      width: 160px;
      max-width: 35%;
      height: auto;
      max-height: 96px;
      border-radius: 8px;
      object-fit: contain;
    }
    .ov-brand-texts {
      min-width: 0;
    }
    .ov-brand-caption {
      color: var(--ov-text-quiet);
      font-size: 12px;
      line-height: 16px;
    }
    .ov-brand-name {
      font-size: 20px;
      font-weight: 600;
      line-height: 28px;
    }
  `,
})
export class BrandSection {
  readonly brand = input.required<Brand>();
}
