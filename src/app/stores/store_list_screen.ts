import { Component, inject } from '@angular/core';
import { AppStorePicker } from './app_store_picker';
import { AppShell } from '../shell/app_shell';
import { StepBar } from './step_bar';
import { StoreChoice } from './store_choice';

@Component({
  selector: 'ov-store-list-screen',
  imports: [AppStorePicker, StepBar],
  template: `
    <ov-step-bar />
    <ov-app-store-picker
      startWithList
      [hasHeader]="false"
      [merchantsIds]="choice.storeIds"
      [merchants]="choice.stores.value() ?? []"
      [currentMerchantId]="shell.merchant()?.id"
      [userAddress]="choice.address()"
      [offerType]="choice.offerType()"
      (onSelect)="choice.choose($event)"
    />
  `,
  styles: `
    :host {
      display: flex;
      flex-direction: column;
      height: 100%;
    }
    ov-app-store-picker {
      flex: 1;
      height: auto;
    }
  `,
})
export class StoreListScreen {
  protected readonly choice = inject(StoreChoice);
  protected readonly shell = inject(AppShell);
}
