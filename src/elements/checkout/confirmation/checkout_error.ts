import { Component, computed, inject, input } from '@angular/core';
import { MatAnchor } from '@angular/material/button';
import { ElementsConfigManager } from '../../../platform/configuration/elements_config_manager';
import { SafeHtmlPipe } from '../../../common/markup/safe_html_pipe';

/** Says why there is nothing to check out. */
@Component({
  selector: 'ov-checkout-error',
  imports: [MatAnchor, SafeHtmlPipe],
  template: `
    <div class="ov-checkout-error-text" role="alert" [innerHTML]="text() | safeHtml: 'note'"></div>
    @if (shouldShowShopButton()) {
      <a matButton="filled" class="ov-primary-alt-background" data-hook="shop-now-button" [href]="storefrontUrl()">Shop Now</a>
    }
  `,
  styles: `
    :host {
      display: grid;
      justify-items: center;
      gap: 16px;
      padding: 48px 0;
      text-align: center;
    }
    .ov-checkout-error-text {
      font-size: 22px;
      line-height: 1.4;
    }
  `,
})
export class CheckoutErrorComponent {
  private readonly configManager = inject(ElementsConfigManager);

  /** Markup. */
  readonly text = input.required<string>();
  readonly context = input<string>();

  protected readonly storefrontUrl = computed(() => this.configManager.storeUrl);
  protected readonly shouldShowShopButton = computed(() => Boolean(this.storefrontUrl()) && this.context() === 'products');
}
