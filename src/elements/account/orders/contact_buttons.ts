import { Component, computed, inject, input } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { mdiEmailOutline, mdiPhoneOutline } from '@mdi/js';
import { ElementsConfigManager } from '../../../platform/configuration/elements_config_manager';
import { Icon } from '../../../common/ui/icon/icon';
import { TooltipDirective } from '../../../common/ui/tooltip/tooltip';

@Component({
  selector: 'ov-phone',
  imports: [Icon, MatButton, TooltipDirective],
  template: `
    <a matButton="outlined" tooltipSide="below" [href]="'tel:' + shown()" [attr.aria-label]="text() + ' ' + shown()" [ovTooltip]="shown()"
      ><ov-icon matButtonIcon [path]="icon" />{{ text() }}</a
    >
  `,
})
export class PhoneComponent {
  private readonly configManager = inject(ElementsConfigManager);

  readonly text = input('Call Us');
  /** The store's number unless one is given. */
  readonly number = input<string>();

  protected readonly shown = computed(() => this.number() ?? this.configManager.currentMerchant?.phone_number ?? '');
  protected readonly icon = mdiPhoneOutline;
}

@Component({
  selector: 'ov-email',
  imports: [Icon, MatButton, TooltipDirective],
  template: `
    <a
      matButton="outlined"
      target="_blank"
      rel="noopener"
      tooltipSide="below"
      [href]="'mailto:' + shown()"
      [attr.aria-label]="text() + ' ' + shown()"
      [ovTooltip]="shown()"
      ><ov-icon matButtonIcon [path]="icon" />{{ text() }}</a
    >
  `,
})
export class EmailComponent {
  private readonly configManager = inject(ElementsConfigManager);

  readonly text = input('Email Us');
  /** The store's address unless one is given. */
  readonly email = input<string>();

  protected readonly shown = computed(() => this.email() ?? this.configManager.currentMerchant?.email ?? '');
  protected readonly icon = mdiEmailOutline;
}
