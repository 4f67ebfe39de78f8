import { Component, inject, signal } from '@angular/core';
import { MatButton, MatIconButton } from '@angular/material/button';
import { mdiChevronRight, mdiEmailOutline, mdiPhoneOutline } from '@mdi/js';
import { sarvik } from '../../platform/client/sarvik';
import { MessageService } from '../../common/dialogs/message_service';
import { phoneFormat } from '../../common/filters/text_filters';
import { SafeHtmlPipe } from '../../common/markup/safe_html_pipe';
import { SpinnerService } from '../../common/services/spinner_service';
import { Icon } from '../../common/ui/icon/icon';
import { stepBack } from '../../common/ui/step_back';
import { settings } from '../../../settings';
import { PHONE } from '../bridge/phone';
import { AppShell } from '../shell/app_shell';
import { mailAddress } from './mail_address';

/** How to reach the store and the app's makers, and what the law wants said. */
@Component({
  selector: 'ov-about-screen',
  imports: [Icon, MatButton, MatIconButton, SafeHtmlPipe],
  templateUrl: './about_screen.html',
  styleUrl: './rows.css',
  styles: `
    :host {
      display: block;
      max-width: 720px;
      margin: 0 auto;
      padding: 8px 16px 24px;
      line-height: 1.5;
      overflow-wrap: anywhere;
    }
    .ov-about-document {
      display: flex;
      flex: 1;
      align-items: center;
      justify-content: space-between;
      min-height: 56px;
      padding: 0;
      border: 0;
      background: none;
      color: inherit;
      font: inherit;
      text-align: start;
      cursor: pointer;
    }
    .ov-about-gap {
      margin-top: 24px;
    }
  `,
})
export class AboutScreen {
  private readonly shell = inject(AppShell);
  private readonly phone = inject(PHONE);
  private readonly spinner = inject(SpinnerService);
  private readonly messages = inject(MessageService);

  protected readonly icons = { mdiChevronRight, mdiEmailOutline, mdiPhoneOutline };
  protected readonly version = settings.buildTag;
  protected readonly document = signal<string | undefined>(undefined);

  protected readonly documents = [
    { title: 'Terms and Conditions', ask: () => sarvik().getTermsAndConditions(this.storeId, true) },
    { title: 'Privacy Policy', ask: () => sarvik().getPrivacyPolicy(this.storeId, true) },
    { title: 'Content Claim', ask: () => sarvik().getContentClaim() },
  ];

  constructor() {
    stepBack(
      () => this.document() !== undefined,
      () => this.document.set(undefined),
    );
  }

  private get store(): { id?: string | number; name?: string; display_email?: string; phone_number?: string } {
    return this.shell.merchant() ?? {};
  }

  private get storeId() {
    return this.store.id!;
  }

  protected get phoneAddress(): string | undefined {
    return this.store.phone_number && `tel:${phoneFormat(this.store.phone_number)}`;
  }

  protected get storeMail(): string | undefined {
    return this.store.display_email && this.mail(this.store.display_email);
  }

  protected get feedbackMail(): string {
    return this.mail(settings.phoneAppFeedbackEmail);
  }

  private mail(to: string): string {
    return mailAddress(to, this.store.name ?? '', settings.buildTag, this.phone.info);
  }

  protected async show(ask: () => PromiseLike<unknown>): Promise<void> {
    this.spinner.start();
    try {
      this.document.set(String(await ask()));
    } catch (reason) {
      console.error('A document could not be loaded:', reason);
      this.messages.error('This document could not be loaded. Please try again.');
    } finally {
      this.spinner.stop();
    }
  }
}
