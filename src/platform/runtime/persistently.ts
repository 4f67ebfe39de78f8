import { pauseAfter, wait } from '../client/pause';

export const MOST_TRIES = 4;

/** On one bar of signal, what could not be fetched may come a moment later. */
export const pauseForFile = (failures: number) => pauseAfter(failures, { firstMs: 1500 });

/** For files of code and styles, without which a page would stand still. */
export async function persistently<Result>(load: () => Promise<Result>, tries = 1): Promise<Result> {
  try {
    return await load();
  } catch (error) {
    if (tries === MOST_TRIES) throw error;
    await wait(pauseForFile(tries));
    return persistently(load, tries + 1);
  }
}
