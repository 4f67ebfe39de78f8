import { Component, input, output } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { SafeHtmlPipe } from '../markup/safe_html_pipe';
import { Icon } from './icon/icon';

/** What a screen shows that has nothing to show yet, and what to do about it. */
@Component({
  selector: 'ov-placeholder-page',
  imports: [Icon, MatButton, SafeHtmlPipe],
  template: `
    <!-- sketch_cart_screen.ts draws the same before this code is there. -->
    @if (icon(); as path) {
      <ov-icon class="ov-placeholder-icon" [path]="path" />
    }
    <h2 class="ov-placeholder-title" [innerHTML]="title() | safeHtml"></h2>
    @if (subTitle(); as text) {
      <p class="ov-placeholder-text" [innerHTML]="text | safeHtml"></p>
    }
    @if (buttonText(); as text) {
      <button type="button" matButton="outlined" class="button-orvalia-outline" (click)="buttonClick.emit()">{{ text }}</button>
    }
  `,
  styles: `
    :host {
      display: flex;
      flex-direction: column;
      align-items: center;
      justify-content: center;
      gap: 12px;
      box-sizing: border-box;
      min-height: 260px;
      padding: 32px 24px;
      text-align: center;
      overflow-wrap: anywhere;
    }
    .ov-placeholder-icon {
      color: var(--ov-action-text);
      font-size: 40px;
    }
    .ov-placeholder-title {
      margin: 0;
      color: var(--ov-action-text);
      font-size: 20px;
      font-weight: 600;
      line-height: 28px;
    }
    .ov-placeholder-text {
      max-width: 44ch;
      margin: 0 0 8px;
      color: var(--ov-text-quiet);
      font-size: 16px;
      line-height: 24px;
    }
  `,
})
export class PlaceholderPage {
  /** An export of `@mdi/js`. */
  readonly icon = input<string>();
  readonly title = input.required<string>();
  readonly subTitle = input<string>();
  /** No button without it. */
  readonly buttonText = input<string>();
  readonly buttonClick = output();
}
