/** On one bar of signal, what could not be fetched may come a moment later. */
export const RETRY_PAUSES_MS = [1000, 5000, 15_000];

/** For files of code and styles, without which a page would stand still. */
export async function persistently<Result>(load: () => Promise<Result>, [pause, ...laterPauses] = RETRY_PAUSES_MS): Promise<Result> {
  try {
    return await load();
  } catch (error) {
    if (!pause) throw error;
    await new Promise(resolve => setTimeout(resolve, pause));
    return persistently(load, laterPauses);
  }
}
