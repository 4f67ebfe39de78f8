import { Refusal } from './refusal';

/**
 * For what the server must not do twice, such as keep a new card. Where the answer was lost, `look` says what has come of
 * it, or nothing when the request never arrived.
 */
export async function madeOnce<Answer>(send: () => PromiseLike<Answer>, look: () => PromiseLike<Answer | undefined>): Promise<Answer> {
  try {
    return await send();
  } catch (failure) {
    if (new Refusal(failure).mayBeSentAgain) throw failure;
    const made = await Promise.resolve(look()).catch(() => undefined);
    if (made === undefined) throw failure;
    return made;
  }
}
