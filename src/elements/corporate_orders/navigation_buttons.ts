import { booleanAttribute, Component, input, output } from '@angular/core';
import { MatButton } from '@angular/material/button';

/** The way to the step before and to the next one. */
@Component({
  selector: 'ov-navigation-buttons',
  imports: [MatButton],
  template: `
    @if (showBack()) {
      <button type="button" matButton="outlined" (click)="onBackClicked.emit()">Back</button>
    }
    @if (showContinue()) {
      <button type="button" matButton="filled" [disabled]="isContinueDisabled()" (click)="onContinueClicked.emit()">{{ continueText() }}</button>
    }
  `,
  styles: `
    :host {
      display: flex;
      gap: 8px;
    }
    button {
      min-height: 44px;
    }
    button:disabled {
      cursor: not-allowed;
    }
  `,
})
export class NavigationButtonsComponent {
  readonly isContinueDisabled = input(false, { transform: booleanAttribute });
  readonly showBack = input(false, { transform: booleanAttribute });
  readonly showContinue = input(false, { transform: booleanAttribute });
  readonly continueText = input('Continue');
  readonly onBackClicked = output();
  readonly onContinueClicked = output();
}
