import { expect, it } from 'vitest';
import { type ProductOption } from '../../../platform/records/product_records';
import { ProductModel } from '../../../common/products/product_model';
import { provideAnswers, showComponent } from '../show_component.testing';
import { ProductOptionDropdownItemComponent } from './product_option_dropdown_item';
import { ProductOptionsDropdownSelectorComponent } from './product_options_dropdown_selector';

const size = { quantity: 750, measure: 'ML', unit: 'bottle' };

it.each<{ option: ProductOption; cells: string[] }>([
  { option: { price: 19.99, original_price: 24.99, option_params: { size, vintage: 2018 } }, cells: ['$24.99$19.99', 'Size750ml Bottle', 'Vintage2018', ''] },
  { option: { price: 5, option_params: {} }, cells: ['$5.00', 'SizeSize N/A', '', ''] },
  { option: { price: 5 }, cells: ['$5.00', '', '', ''] },
  { option: { price: 5, option_params: { size }, stock_components: [{}] }, cells: ['$5.00', '', '', 'Combo PackCombo Pack'] },
])('writes $cells', async ({ option, cells }) => {
  provideAnswers({});
  const { page } = await showComponent(ProductOptionDropdownItemComponent, { option });
  expect([...page.querySelectorAll('.option-cell')].map(cell => cell.textContent.replace(/\s+/g, ' ').trim())).toEqual(cells);
});

it('chooses within the product itself, by keyboard too; beside the list the choice stays', async () => {
  provideAnswers({});
  const product = new ProductModel({ merchants: [{ product_options: [1, 2, 3].map(option_id => ({ option_id, price: option_id })) }] });
  const { page, find, press } = await showComponent(ProductOptionsDropdownSelectorComponent, { product });
  document.body.append(page);
  const rows = () => [...page.querySelectorAll<HTMLElement>('[data-hook="product-option-item"]')];
  await press(find('expand-icon')!.parentElement);
  expect([rows().length, document.activeElement]).toEqual([3, rows()[0]]);
  rows()[0]!.dispatchEvent(new KeyboardEvent('keydown', { key: 'ArrowUp', bubbles: true }));
  await press(document.activeElement);
  expect([product.currentOptionId, rows().length, find('select-product-option')!.textContent.trim()]).toEqual([3, 0, '$3.00']);

  await press(find('expand-icon')!.parentElement);
  await press(find('touch-area'));
  expect([product.currentOptionId, rows().length]).toEqual([3, 0]);
  page.remove();
});
