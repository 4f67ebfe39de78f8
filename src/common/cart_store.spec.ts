import { computed } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { expect, it } from 'vitest';
import { CART_STORE } from './cart_store';

it('lets a screen follow the cart', () => {
  const cart = TestBed.inject(CART_STORE);
  const count = computed(() => cart.totalProductsInCart());
  expect(count()).toBe(0);
  cart.consumeCart({ products: [{ option: { option_id: 1 }, quantity: 2 }] } as never);
  expect(count()).toBe(1);
});
