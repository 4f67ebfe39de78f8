import { Component, DestroyRef, inject, signal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { orvaliaWidget } from '../../../web_platform/runtime/orvalia_widget';

/** Made by the page's deployers, at times after the form. */
interface ProfilePanel {
  customerProfileContainer?: { open(): void };
}
const PANEL_IS_READY = 'OV_CustomerProfileReady';

@Component({
  selector: 'ov-sign-up',
  imports: [MatButton],
  template: `
    <p class="ov-form-prompt ov-primary-alt-color">Please login or create an account to view this form</p>
    @if (panel(); as panel) {
      <button type="button" matButton="filled" class="ov-button button-orvalia-alt" data-hook="login" (click)="panel.open()">Login / Create an Account</button>
    }
  `,
  styles: `
    :host {
      display: grid;
      justify-items: center;
      gap: 16px;
      padding: 32px 0;
      text-align: center;
    }
    .ov-form-prompt {
      margin: 0;
      color: var(--ov-action-text);
      font-size: 18px;
      line-height: 28px;
    }
  `,
})
export class FormSignUpPromptComponent {
  protected readonly panel = signal(profilePanel());

  constructor() {
    const update = () => this.panel.set(profilePanel());
    window.addEventListener(PANEL_IS_READY, update);
    inject(DestroyRef).onDestroy(() => window.removeEventListener(PANEL_IS_READY, update));
  }
}

function profilePanel() {
  return (orvaliaWidget() as ProfilePanel).customerProfileContainer;
}
