import { TestBed } from '@angular/core/testing';
import { expect, it } from 'vitest';
import { provideElementServices } from '../../common/application/element_services';
import { ProductModel } from '../../common/products/product_model';
import { CartLine } from './cart_line';

it.each([
  { quantity: 1, stock: 1, asked: [] },
  { quantity: 1, stock: 5, asked: [2] },
  { quantity: 5, stock: 5, asked: [4] },
  // The store has sold some since.
  { quantity: 7, stock: 5, asked: [6, 8] },
  { quantity: 12, stock: 20, soldBy: 6, asked: [6, 18] },
  { quantity: 6, stock: 10, soldBy: 6, asked: [] },
  { quantity: 36, stock: 99, boughtBy: 12, asked: [24, 48] },
  { quantity: 35, stock: 99, boughtBy: 12, asked: [34, 36] },
])('a line of $quantity with $stock in stock can become $asked', async ({ quantity, stock, soldBy = 1, boughtBy = 1, asked }) => {
  TestBed.configureTestingModule({ providers: [provideElementServices()] });
  const fixture = TestBed.createComponent(CartLine);
  const quantities: number[] = [];
  fixture.componentInstance.quantityChanged.subscribe(wanted => quantities.push(wanted));
  const option = { option_id: 1, price: 12, quantity: stock, units_of_measure: [{ unit_name: 'pack', num_of_base_units: soldBy }] };
  fixture.componentRef.setInput('product', new ProductModel({ id: 7, name: 'Rioja', quantity, stock_unit: { num_of_base_units: boughtBy }, option }));
  await fixture.whenStable();
  for (const kind of ['decrease', 'increase']) {
    (fixture.nativeElement as HTMLElement).querySelector<HTMLButtonElement>(`[aria-label="${kind}-product-quantity-button"]`)!.click();
  }
  expect(quantities).toEqual(asked);
});
