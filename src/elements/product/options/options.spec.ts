import { type Type } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { beforeEach, expect, it, vi } from 'vitest';
import { type ProductOption, type ProductRecord } from '../../../platform/records/product_records';
import { provideElementServices } from '../../../common/application/element_services';
import { configManager } from '../../../common/application/window_services';
import { ProductImageComponent } from '../picture/product_image';
import { ProductOptionsContainerComponent } from './product_options_container';
import { ProductPriceDiscountComponent } from './product_price_discount';

const bottle = (option_id: number, vintage: number, price: number, quantity: number): ProductOption => ({
  option_id,
  price,
  quantity,
  option_params: { vintage, size: { quantity: 750, measure: 'ml' } },
});
const OPTIONS = [bottle(1, 2019, 28.99, 6), bottle(2, 2016, 46.99, 0), bottle(3, 2012, 80, 2)];

beforeEach(() => {
  TestBed.configureTestingModule({ providers: [provideElementServices()] });
  Element.prototype.scrollIntoView = vi.fn();
});

async function show<Component>(component: Type<Component>, inputs: Record<string, unknown>) {
  const fixture = TestBed.createComponent(component);
  for (const [name, value] of Object.entries(inputs)) fixture.componentRef.setInput(name, value);
  await fixture.whenStable();
  const page = fixture.nativeElement as HTMLElement;
  const find = (hook: string) => page.querySelector<HTMLElement>(`[data-hook="${hook}"]`);
  return { fixture, page, find, textOf: (hook: string) => find(hook)?.textContent.trim() };
}

it('chooses an option by click and by arrow key, and tells the host in both ways', async () => {
  const heard: unknown[] = [];
  const { fixture, page, textOf } = await show(ProductOptionsContainerComponent, {
    options: OPTIONS,
    selectedOption: OPTIONS[0],
    optionSelectedCallback: (option: ProductOption) => heard.push('callback', option.option_id),
  });
  fixture.componentInstance.optionSelected.subscribe(option => heard.push('event', option.option_id));
  const tabs = [...page.querySelectorAll('button[data-hook="product-options-selector-tab"]')] as HTMLButtonElement[];
  expect(tabs.map(tab => tab.getAttribute('aria-label'))).toEqual([
    'Product Option 0: 750 mL 2019 - Available',
    'Product Option 1: 750 mL 2016 - Out of Stock',
    'Product Option 2: 750 mL 2012 - Available',
  ]);

  tabs[1]!.click();
  await fixture.whenStable();
  expect(heard).toEqual(['callback', 2, 'event', 2]);
  expect([textOf('product-option-label-vintage'), textOf('product-option-availability-label')]).toEqual(['2016', 'Out of Stock']);

  tabs[0]!.dispatchEvent(new KeyboardEvent('keydown', { key: 'ArrowLeft' }));
  await fixture.whenStable();
  expect(tabs.map(tab => tab.getAttribute('aria-pressed'))).toEqual(['false', 'false', 'true']);

  fixture.componentRef.setInput('selectedOption', { ...OPTIONS[0] });
  await fixture.whenStable();
  expect(textOf('product-option-label-vintage')).toBe('2019');
});

it('shows the picture of the option that the host puts into the same product', async () => {
  const [first, second] = OPTIONS;
  const product: ProductRecord = { images: { primary: { large: '/2019.png' } }, merchants: [{ product_options: OPTIONS }], option: first };
  const picture = await show(ProductImageComponent, { product });
  const { page } = await show(ProductOptionsContainerComponent, {
    options: OPTIONS,
    selectedOption: first,
    optionSelectedCallback: () => (product.option = { ...second, option_display_data: { images: { primary: { large: '/2016.png' } } } }),
  });
  page.querySelector<HTMLElement>('#product-option-2')!.click();
  await picture.fixture.whenStable();
  expect(picture.page.querySelector('img')!.getAttribute('src')).toBe('/2016.png');
});

it('hides the tabs and keeps the label', async () => {
  const { fixture, find, textOf } = await show(ProductOptionsContainerComponent, { options: OPTIONS, selectedOption: OPTIONS[0] });
  const toggle = find('show-hide-options-selector')!;
  expect(toggle.textContent.trim()).toBe('Hide more options');
  toggle.click();
  await fixture.whenStable();
  expect([toggle.textContent.trim(), find('ov-product-options-selector'), textOf('product-option-label-size')]).toEqual(['Show more options', null, '750 mL']);
});

it.each([
  ['true', undefined],
  ['false', '750 mL'],
])('offers no choice for one option; with hide-single-option="%s" its size reads %s', async (hideSingleOption, size) => {
  const { find, textOf } = await show(ProductOptionsContainerComponent, { options: [OPTIONS[0]], selectedOption: OPTIONS[0], hideSingleOption });
  expect([find('show-hide-options-selector'), find('ov-product-options-selector')]).toEqual([null, null]);
  expect([textOf('product-option-label-size'), textOf('product-option-label-vintage')]).toEqual([size, '2019']);
});

it('adds the modifiers to both prices and not to the saving, and hides prices where only price rules are shown', async () => {
  const { fixture, textOf } = await show(ProductPriceDiscountComponent, {
    option: { ...OPTIONS[0], price: 8, original_price: 10 },
    selectedProductModifiers: [{ id: 1, fee: 1.5 }],
  });
  const hooks = ['main-price', 'original-price', 'discount-summary'].map(part => `product-price-discount-${part}`);
  expect(hooks.map(textOf)).toEqual(['$9.50', '$11.50', 'Save $2.00 (20%)']);

  fixture.componentRef.setInput('option', { ...OPTIONS[0], price: 8 });
  await fixture.whenStable();
  expect(hooks.map(textOf)).toEqual(['$9.50', undefined, undefined]);

  vi.spyOn(configManager(), 'displayOnlyPriceRules', 'get').mockReturnValue(true);
  const withoutPrices = await show(ProductPriceDiscountComponent, { option: OPTIONS[0] });
  expect([withoutPrices.textOf('product-price-discount-size-label'), withoutPrices.find(hooks[0]!)]).toEqual(['750 mL', null]);
});
