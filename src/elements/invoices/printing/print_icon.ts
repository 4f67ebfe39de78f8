import { Component, inject, input } from '@angular/core';
import { MatIconButton } from '@angular/material/button';
import { mdiPrinterOutline } from '@mdi/js';
import { Icon } from '../../../common/ui/icon/icon';
import { PrintService } from './print_service';

/** Prints the given parts of the page. */
@Component({
  selector: 'ov-print-icon',
  imports: [Icon, MatIconButton],
  template: '<button type="button" matIconButton aria-label="Print" (click)="printing.print(nodes())"><ov-icon [path]="icon" /></button>',
})
export class PrintIconComponent {
  protected readonly printing = inject(PrintService);

  readonly nodes = input<readonly Element[]>([]);

  protected readonly icon = mdiPrinterOutline;
}
