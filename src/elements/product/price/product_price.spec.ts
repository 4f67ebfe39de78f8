import { TestBed } from '@angular/core/testing';
import { expect, it } from 'vitest';
import { ProductModel } from '../../../common/products/product_model';
import { ProductPriceComponent } from './product_price';

it.each([
  { options: [{ price: 10 }, { price: 10 }, { price: 25 }], texts: ['$10.00 - $25.00'], names: ['Starts from $10.00 to $25.00'] },
  { options: [{ price: 12 }, { price: 12 }], texts: ['$12.00'], names: ['$12.00'] },
  { options: [{ price: 1234.5, original_price: 2000 }], texts: ['$1,234.50', '$2,000.00'], names: ['$1,234.50', 'Original price $2,000.00'] },
  { options: [{ price: 15, original_price: null }], texts: ['$15.00'], names: ['$15.00'] },
  { options: [{ price: 12 }, {}], texts: ['$12.00'], names: ['$12.00'] },
  { options: [{}, {}], texts: [], names: [] },
  { options: [], texts: [], names: [] },
])('shows $texts for $options', async ({ options, texts, names }) => {
  const fixture = TestBed.createComponent(ProductPriceComponent);
  fixture.componentRef.setInput('product', new ProductModel({ merchants: [{ product_options: options }] }));
  await fixture.whenStable();
  const shown = [...(fixture.nativeElement as HTMLElement).querySelectorAll('[tabindex="0"]')];
  expect(shown.map(element => element.textContent.trim())).toEqual(texts);
  expect(shown.map(element => element.getAttribute('aria-label'))).toEqual(names);
});
