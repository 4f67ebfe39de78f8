import { Component, inject } from '@angular/core';
import { sarvik } from '../../platform/client/sarvik';
import { LoadFailed } from '../../common/loading/load_failed';
import { loaded } from '../../common/loading/loaded';
import { SafeHtmlPipe } from '../../common/markup/safe_html_pipe';
import { ContentLoadingPlaceholderComponent } from '../../common/ui/content_loading_placeholder';
import { AppShell } from '../shell/app_shell';
import { SHOWN_VIEW } from '../shell/screen_outlet';

/** The store's terms and conditions, or its privacy policy. */
@Component({
  selector: 'ov-legal-document',
  imports: [ContentLoadingPlaceholderComponent, LoadFailed, SafeHtmlPipe],
  template: `
    @if (text.value(); as markup) {
      <div [innerHTML]="markup | safeHtml"></div>
    } @else if (text.state() === 'loading') {
      <ov-content-loading-placeholder amountOfNodesToRender="8" />
    }
    <ov-load-failed [of]="text">This document could not be loaded.</ov-load-failed>
  `,
  styles: `
    :host {
      display: block;
      max-width: 720px;
      margin: 0 auto;
      padding: 16px;
      line-height: 1.5;
      overflow-wrap: anywhere;
    }
  `,
})
export class LegalDocument {
  private readonly shell = inject(AppShell);
  private readonly isPolicy = inject(SHOWN_VIEW).name === 'privacyPolicy';

  protected readonly text = loaded({
    for: () => this.shell.merchantId() ?? this.shell.merchant()?.id,
    ask: merchantId => (this.isPolicy ? sarvik().getPrivacyPolicy(merchantId, true) : sarvik().getTermsAndConditions(merchantId, true)),
  });
}
