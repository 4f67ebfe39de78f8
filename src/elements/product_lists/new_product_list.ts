import { Component, inject, linkedSignal, signal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MAT_DIALOG_DATA, MatDialogActions, MatDialogClose, MatDialogContent, MatDialogRef, MatDialogTitle } from '@angular/material/dialog';
import { MatFormFieldModule } from '@angular/material/form-field';
import { MatInput } from '@angular/material/input';
import { type ProductRecord } from '../../platform/records/product_records';
import { FormMessage } from '../../common/forms/form_message';
import { ProductListsService } from './product_lists_service';

/** Makes a list by putting the product into it. */
@Component({
  selector: 'ov-new-product-list-pop-up',
  imports: [FormMessage, MatButton, MatDialogActions, MatDialogClose, MatDialogContent, MatDialogTitle, MatFormFieldModule, MatInput],
  template: `
    <h2 mat-dialog-title>Create a new list</h2>
    <form class="ov-new-list" (submit)="create($event)">
      <mat-dialog-content>
        <mat-form-field appearance="outline" subscriptSizing="dynamic">
          <input
            #field
            matInput
            name="list-name"
            autocomplete="off"
            aria-label="Name of the list"
            placeholder='e.g. "My Products"'
            [value]="name()"
            (input)="name.set(field.value)"
          />
        </mat-form-field>
        <ov-form-message [error]="problem()" />
      </mat-dialog-content>
      <mat-dialog-actions align="end">
        <button type="button" matButton mat-dialog-close>Cancel</button>
        <button type="submit" matButton="filled" [disabled]="!name().trim()">Create List</button>
      </mat-dialog-actions>
    </form>
  `,
  styles: 'mat-form-field { width: 100% }',
})
export class NewProductListPopUpComponent {
  private readonly lists = inject(ProductListsService);
  private readonly dialog = inject(MatDialogRef);
  private readonly data = inject<{ product: ProductRecord }>(MAT_DIALOG_DATA);

  protected readonly name = signal('');
  protected readonly problem = linkedSignal({ source: this.name, computation: () => '' });

  protected create(event: Event): void {
    event.preventDefault();
    const key = listKey(this.name());
    if (!/[a-z0-9]/.test(key)) return this.problem.set('Please name it with letters from A to Z or with digits.');
    this.lists.updateProductListItem(this.data.product, true, key);
    this.dialog.close();
  }
}

/** "My Products" -> "my_products" */
export function listKey(name: string): string {
  return name.replace(/[^a-zA-Z0-9]/g, '_').toLowerCase();
}
