import { expect, it, vi } from 'vitest';
import { type CustomerApi } from './customer_api';
import { CustomerModel } from './customer_model';
import { Session, type ShowSignIn } from './session';

const REFUSAL = { result: 2, description: 'Please sign in first.' };

interface Case {
  situation: string;
  /** What the question who is signed in fails with. */
  failure?: unknown;
  /** Who signs in, when somebody does. */
  comesBack?: number;
  outcome: { isSent: boolean; signIns: number; isSignedOut: boolean };
}

it.each<Case>([
  { situation: 'the same customer signs in again', failure: REFUSAL, comesBack: 1, outcome: { isSent: true, signIns: 1, isSignedOut: false } },
  { situation: 'somebody else signs in', failure: REFUSAL, comesBack: 2, outcome: { isSent: false, signIns: 1, isSignedOut: true } },
  { situation: 'the shopper closes the sign-in', failure: REFUSAL, outcome: { isSent: false, signIns: 1, isSignedOut: true } },
  { situation: 'the server is broken', failure: { status: 500 }, outcome: { isSent: false, signIns: 0, isSignedOut: false } },
  { situation: 'the customer is signed in, and may not do it', outcome: { isSent: false, signIns: 0, isSignedOut: false } },
])('answers two refused changes at once when $situation', async ({ failure, comesBack, outcome }) => {
  const afterSessionEnd = vi.fn();
  const getCurrentUser = vi.fn(async () => {
    if (failure) throw failure;
    return { id: 1 };
  });
  const customers = { customer: new CustomerModel({ id: 1 }), refreshCustomer: vi.fn(), afterSessionEnd };
  const session = new Session(customers, { Customer: { getCurrentUser } } as unknown as CustomerApi);
  const showSignIn = vi.fn<ShowSignIn>(async () => void (comesBack && session.resume(new CustomerModel({ id: comesBack }))));
  session.showSignIn = showSignIn;

  const send = () => vi.fn().mockRejectedValueOnce(REFUSAL).mockResolvedValueOnce('saved');
  const answers = await Promise.allSettled([session.keep(send()), session.keep(send())]);
  expect(answers.map(({ status }) => status === 'fulfilled')).toEqual([outcome.isSent, outcome.isSent]);
  expect(getCurrentUser).toHaveBeenCalledOnce();
  expect([showSignIn.mock.calls.length, afterSessionEnd.mock.calls.length > 0]).toEqual([outcome.signIns, outcome.isSignedOut]);
});
