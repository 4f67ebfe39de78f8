import { TestBed } from '@angular/core/testing';
import { expect, it, vi } from 'vitest';
import { BaseWidgetController } from '../../common/widget/base_widget_controller';
import { provideAnswers, showComponent } from '../../elements/product/show_component.testing';
import { FoundProducts } from './found_products';

it('lists all that a store has of a maker, page after page', async () => {
  vi.stubGlobal('requestAnimationFrame', (draw: () => void) => setTimeout(draw));
  const endIsInSight = [{ isIntersecting: true, boundingClientRect: { width: 300 } }];
  vi.stubGlobal('IntersectionObserver', class { constructor(private tell: (seen: object[]) => void) {} observe = () => setTimeout(() => this.tell(endIsInSight)); disconnect = vi.fn(); }); // prettier-ignore
  const products = Array.from({ length: 35 }, (_, index) => ({
    id: index + 1,
    name: `Wine ${index + 1}`,
    merchants: [{ merchant_id: 7, product_options: [{ option_id: index + 1, price: 10, quantity: 5 }] }],
  }));
  provideAnswers({ 'products/search': ({ skip = 0, limit }: { skip?: number; limit: number }) => ({ products: products.slice(skip, skip + limit) }) });
  TestBed.configureTestingModule({ providers: [{ provide: BaseWidgetController, useValue: { getWidgetParam: vi.fn() } }] });
  const { page } = await showComponent(FoundProducts, { merchant: { id: 7, available_products: products } });
  await vi.waitFor(() => expect(page.querySelectorAll('[data-hook="ov-product-name"]')).toHaveLength(35), 5000);
});
