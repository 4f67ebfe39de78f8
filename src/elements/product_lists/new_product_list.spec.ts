import { TestBed } from '@angular/core/testing';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { expect, it, vi } from 'vitest';
import { NewProductListPopUpComponent } from './new_product_list';
import { ProductListsService } from './product_lists_service';

it('asks for another name where no letter of the first is left', () => {
  const updateProductListItem = vi.fn();
  TestBed.configureTestingModule({
    providers: [
      { provide: ProductListsService, useValue: { updateProductListItem } },
      { provide: MatDialogRef, useValue: { close: vi.fn() } },
      { provide: MAT_DIALOG_DATA, useValue: { product: { id: 7 } } },
    ],
  });
  const fixture = TestBed.createComponent(NewProductListPopUpComponent);
  const view = fixture.nativeElement as HTMLElement;
  const create = (name: string) => {
    fixture.detectChanges();
    const field = view.querySelector('input')!;
    field.value = name;
    field.dispatchEvent(new Event('input'));
    fixture.detectChanges();
    view.querySelector<HTMLButtonElement>('[type=submit]')!.click();
    fixture.detectChanges();
    return view.querySelector('[role=alert]')?.textContent;
  };
  expect([create('Вино'), create('Red & white')]).toEqual([expect.stringContaining('A to Z'), undefined]);
  expect(updateProductListItem.mock.calls).toEqual([[{ id: 7 }, true, 'red___white']]);
});
