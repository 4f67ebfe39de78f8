import { Component, input, output } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { mdiCamera, mdiCartOutline, mdiCheck, mdiShareOutline } from '@mdi/js';
import { Icon } from '../../common/ui/icon/icon';

export type ScannedBottleChoice = 'scan' | 'checkout' | 'product';

/** The scanned bottle is in the cart, or couldn't be put there; what next? */
@Component({
  selector: 'ov-scanned-bottle-choices',
  imports: [Icon, MatButton],
  template: `
    @if (error()) {
      <p role="alert">{{ error() }}</p>
    } @else {
      <p role="status"><ov-icon [path]="icons.mdiCheck" /> Was added to your cart</p>
    }
    <button type="button" matButton="filled" (click)="closed.emit('scan')"><ov-icon [path]="icons.mdiCamera" /> Scan another one</button>
    <span>Or</span>
    <button type="button" matButton="outlined" (click)="closed.emit('checkout')"><ov-icon [path]="icons.mdiCartOutline" /> Proceed to checkout</button>
    <span>Or</span>
    <button type="button" matButton="outlined" (click)="closed.emit('product')"><ov-icon [path]="icons.mdiShareOutline" /> Open Product page</button>
  `,
  styles: `
    :host {
      display: grid;
      gap: 8px;
      text-align: center;
    }
    p {
      margin: 0 0 12px;
    }
    button {
      min-height: 44px;
    }
    ov-icon {
      vertical-align: middle;
    }
    span {
      color: var(--ov-text-quiet);
    }
  `,
})
export class ScannedBottleChoices {
  readonly error = input<string>();
  readonly closed = output<ScannedBottleChoice>();
  protected readonly icons = { mdiCamera, mdiCartOutline, mdiCheck, mdiShareOutline };
}
