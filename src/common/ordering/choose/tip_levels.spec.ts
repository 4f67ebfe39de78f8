import { expect, it } from 'vitest';
import { MerchantModel } from '../../../platform/records/merchant_model';
import { tipLevels, tipOf, usualTip } from './tip_levels';

const merchant = new MerchantModel({
  tip_config: { allow_cash_tip: true, allow_custom_tip: true, tip_levels: ['20', '15', '18'], default_pickup_tip: 18 },
});

it('offers what the merchant allows, each part of the order with its amount', () => {
  const texts = tipLevels(merchant, 50).map(({ key, amount }) => `${key} ${amount || ''}`.trim());
  expect(texts).toEqual(['Cash tip', '15% 7.50', '18% 9.00', '20% 10.00', 'Custom tip']);
});

it.each([
  ["is the merchant's usual one while nothing is chosen", 'pick_up', undefined, { key: '18%', amount: '1.85' }],
  ['is none where the merchant has no usual one', 'delivery', undefined, undefined],
  ['follows the order, to the cent', 'delivery', { key: '20%', amount: '10.00' }, { key: '20%', amount: '2.05' }],
  ["stays when it is the shopper's own", 'pick_up', { key: 'Custom tip', amount: '12.5' }, { key: 'Custom tip', amount: '12.5' }],
  ['ends with its level', 'pick_up', { key: '25%', amount: '12.50' }, undefined],
] as const)('%s', (_, way, chosen, tip) => {
  expect(tipOf(tipLevels(merchant, 10.25), chosen, usualTip(merchant, way, 10.25))).toEqual(tip);
});
