import { expect, it, vi } from 'vitest';
import { serveMerchants } from './inner_merchant_services';
import { serveRemote } from './remote_calls';

vi.mock('./remote_calls', () => ({ serveRemote: vi.fn() }));

it('finds the legal pages of a store although the line breaks for a moment', async () => {
  vi.useFakeTimers();
  const getPrivacyPolicy = vi.fn().mockRejectedValueOnce({ status: 0 }).mockResolvedValue('https://shop.example/privacy');
  const hasNone = vi.fn().mockRejectedValue('There is no such page.');
  vi.stubGlobal('Sarvik', { getPrivacyPolicy, getTermsAndConditions: hasNone, getReturnAndRefundPolicy: hasNone });
  serveMerchants();
  const findPolicies = vi.mocked(serveRemote).mock.calls.find(([name]) => name === 'SDK_getMerchantPolicies')![1] as (id: number) => Promise<unknown>;
  const policies = findPolicies(101);
  await vi.runAllTimersAsync();
  expect(await policies).toEqual({ privacyPolicy: 'https://shop.example/privacy', termsAndConditions: null, returnAndRefundPolicy: null });
  expect(hasNone).toHaveBeenCalledTimes(2);
  vi.useRealTimers();
});
