import { Component, input, signal } from '@angular/core';
import { expect, it } from 'vitest';
import { checkoutStep, CheckoutStepComponent, markup } from './step';

@Component({ selector: 'ov-test-step', template: '' })
class TestStep extends CheckoutStepComponent {
  override readonly title = signal('');
  readonly priceSelected = input.required<(price: string) => void>();
  readonly minPrice = input(0);
}

it('checks what a step is given', () => {
  const step = checkoutStep('gift_card_price', TestStep, { minPrice: signal(5), priceSelected: price => price.trim() });
  expect(step.instance()).toBeUndefined();
  // @ts-expect-error -- a text is no price
  checkoutStep('gift_card_price', TestStep, { minPrice: 'five' });
});

it('keeps the marks of a title and shows its values as text', () => {
  expect(markup`To <b>${'Ann & <Bob>'}</b>`).toBe('To <b>Ann &#38; &#60;Bob&#62;</b>');
});
