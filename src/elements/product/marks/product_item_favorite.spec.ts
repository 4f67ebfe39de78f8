import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { expect, it, vi } from 'vitest';
import { ElementsConfigManager } from '../../../platform/configuration/elements_config_manager';
import { ProductModel } from '../../../common/products/product_model';
import { ElementsActionsService } from '../../../common/actions/elements_actions_service';
import { ApiAnswer } from '../../../common/api/api_answer';
import { SarvikApiService } from '../../../common/api/sarvik_api_service';
import { SignedInUser } from '../../../common/customer/signed_in_user';
import { ProductItemFavoriteComponent } from './product_item_favorite';

it('fills the heart when the server has agreed, empties it again, leaves it after a refusal, and shows the next person only his own', async () => {
  const change = vi.fn((_path: string): Promise<unknown> => Promise.resolve({}));
  const showMessage = vi.fn();
  const favoritesOfNext = { products: [{ id: 8 }] };
  const user = signal<number | undefined>(1);
  TestBed.configureTestingModule({
    providers: [
      {
        provide: SarvikApiService,
        useValue: { tell: (_method: string, path: string) => ApiAnswer.of(change(path)), getJSON: () => Promise.resolve(favoritesOfNext) },
      },
      { provide: ElementsConfigManager, useValue: { actualEntity: { type: 'merchant', id: 101 }, owner: { type: 'merchant', id: 101 } } },
      { provide: ElementsActionsService, useValue: { showMessage } },
      { provide: SignedInUser, useValue: { id: user, isKnown: () => true } },
    ],
  });
  const fixture = TestBed.createComponent(ProductItemFavoriteComponent);
  fixture.componentRef.setInput('product', new ProductModel({ id: 7 }));
  await fixture.whenStable();
  const heart = (fixture.nativeElement as HTMLElement).querySelector('button')!;
  const shows = (label: string) => vi.waitFor(() => expect(heart.getAttribute('aria-label')).toBe(label));

  heart.click();
  await shows('Remove from favorites');
  heart.click();
  await shows('Add to Favorites');
  change.mockRejectedValueOnce('Please sign in');
  heart.click();
  await vi.waitFor(() => expect(showMessage).toHaveBeenCalledWith('Error', 'Please sign in'));
  await shows('Add to Favorites');
  heart.click();
  await shows('Remove from favorites');
  user.set(undefined);
  await shows('Add to Favorites');
  user.set(2);
  fixture.componentRef.setInput('product', new ProductModel({ id: 8 }));
  await shows('Remove from favorites');
  fixture.componentRef.setInput('product', new ProductModel({ id: 7, customer_favorite: true }));
  await shows('Add to Favorites');
  expect(change.mock.calls.map(([path]) => path.replace(/.*\//, ''))).toEqual(['add_product', 'remove_product', 'add_product', 'add_product']);
});
