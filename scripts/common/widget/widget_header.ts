import { Component, input, output } from '@angular/core';

/** The bar over a page that stands in a panel. */
@Component({
  selector: 'ov-widget-header',
  template: `
    <span class="ov-header-side">
      @if (canGoBack()) {
        <button type="button" aria-label="Back" (click)="back.emit()">
          <svg viewBox="0 0 24 24" aria-hidden="true"><path d="M15 5l-7 7 7 7" /></svg>
        </button>
      }
    </span>
    <h1>{{ title() }}</h1>
    <span class="ov-header-side">
      <button type="button" aria-label="Close" (click)="closed.emit()">
        <svg viewBox="0 0 24 24" aria-hidden="true"><path d="M6 6l12 12M18 6L6 18" /></svg>
      </button>
    </span>
  `,
  styles: `
    :host {
      position: sticky;
      top: 0;
      z-index: 2;
      display: flex;
      align-items: center;
      min-height: 52px;
      padding: 0 4px;
      border-bottom: 1px solid rgb(0 0 0 / 10%);
      --ov-bar: var(--ov-header, #fff);
      background: var(--ov-bar);
      color: #1d1d1f;
    }
    @supports (color: oklch(from red l c h)) {
      :host {
        /* Black on light bars, white on all others. */
        color: oklch(from var(--ov-bar) clamp(0, (l - 0.565) * -1000, 1) 0 h);
      }
    }
    h1 {
      flex: 1;
      margin: 0;
      overflow: hidden;
      font-size: 1.0625rem;
      font-weight: 600;
      text-align: center;
      text-overflow: ellipsis;
      white-space: nowrap;
    }
    .ov-header-side {
      flex: none;
      width: 44px;
    }
    button {
      display: grid;
      width: 44px;
      height: 44px;
      padding: 0;
      place-items: center;
      border: 0;
      background: none;
      color: inherit;
      cursor: pointer;
    }
    svg {
      width: 24px;
      height: 24px;
      fill: none;
      stroke: currentcolor;
      stroke-width: 2;
      stroke-linecap: round;
    }
  `,
})
export class WidgetHeader {
  readonly title = input<string | undefined>('');
  readonly canGoBack = input(false);
  readonly back = output();
  readonly closed = output();
}
