import { TestBed } from '@angular/core/testing';
import { expect, it } from 'vitest';
import { type OptionSize, type ProductRecord } from '../../../platform/records/product_records';
import { placeholderKind } from './placeholder_kind';
import { ProductImageComponent } from './product_image';

const withUnits = (...units: OptionSize['unit'][]) => [{ product_options: units.map(unit => ({ option_params: { size: { unit } } })) }];

it.each<{ record: ProductRecord; kind: string }>([
  { record: { basic_category: 'soft_drinks' }, kind: 'soft-drinks' },
  { record: { merchants: withUnits(' ', 'can'), basic_category: 'beer' }, kind: 'can' },
  { record: { merchants: withUnits('Can'), basic_category: ['ale', 'beer'] }, kind: 'beer' },
  { record: { merchants: [{ product_options: [{ stock_components: [{ quantity: 6 }] }] }], basic_category: 'red' }, kind: 'combo' },
  { record: { views: ['gifts', 'wine'] }, kind: 'wine' },
  { record: {}, kind: 'product' },
])('stands a drawing of "$kind" in for $record', ({ record, kind }) => {
  expect(placeholderKind(record)).toBe(kind);
});

it('shows the small picture until the large one has loaded, and the drawing when that fails', async () => {
  const fixture = TestBed.createComponent(ProductImageComponent);
  const show = async (images: Record<string, string>) => {
    fixture.componentRef.setInput('product', { name: 'Barolo', images: { primary: images } });
    await fixture.whenStable();
  };
  fixture.componentRef.setInput('preloadImageSize', 'medium');
  const layers = ['ov-placeholder-image', 'ov-product-image', 'ov-product-preload-image'];
  const shown = () => layers.filter(name => (fixture.nativeElement as HTMLElement).querySelector(`.${name}.ov-is-shown`));
  const dispatch = async (picture: string, event: string) => {
    (fixture.nativeElement as HTMLElement).querySelector(`.${picture}`)!.dispatchEvent(new Event(event));
    await fixture.whenStable();
  };

  await show({ large: '/a.png', medium: '/b.png' });
  expect(shown()).toEqual(['ov-placeholder-image']);
  await dispatch('ov-product-preload-image', 'load');
  expect(shown()).toEqual(['ov-product-preload-image']);
  await dispatch('ov-product-image', 'load');
  expect(shown()).toEqual(['ov-product-image']);

  await show({ large: '/c.png', medium: '/d.png' });
  expect(shown()).toEqual(['ov-placeholder-image']);
  await dispatch('ov-product-preload-image', 'load');
  await dispatch('ov-product-image', 'error');
  expect(shown()).toEqual(['ov-placeholder-image', 'ov-product-preload-image']);
});
