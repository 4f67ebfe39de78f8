import { Component } from '@angular/core';

@Component({
  selector: 'ov-authorization-footer',
  template: `
    Your card will be authorized to account for potential adjustments to your order. The final amount will only be settled after final confirmation.
  `,
  styles: `
    :host {
      display: block;
      padding: 12px 16px;
      border: 1px solid var(--ov-line);
      border-radius: 8px;
      color: var(--ov-text-quiet);
      font-size: 14px;
      line-height: 20px;
    }
  `,
})
export class AuthorizationFooter {}
