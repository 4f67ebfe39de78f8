/** What another tab has kept just before its turn ended arrives here a moment later. */
const STORAGE_LAG_MS = 100;

/** Waits while another tab of the same site does something of this name. Browsers without locks wait for nobody. */
export async function oneTabAtATime<Result>(name: string, act: () => Promise<Result>): Promise<Result> {
  let hasBegun = false;
  const begin = () => {
    hasBegun = true;
    return act();
  };
  // Pages without https have no locks, whatever the type says.
  const locks = navigator.locks as LockManager | undefined;
  if (!locks) return begin();
  try {
    const result = await locks.request(name, { ifAvailable: true }, async lock => (lock ? { value: await begin() } : undefined));
    if (result) return result.value;
    return await locks.request(name, async () => {
      await new Promise(resolve => setTimeout(resolve, STORAGE_LAG_MS));
      return begin();
    });
  } catch (failure) {
    if (hasBegun) throw failure;
    return begin(); // A page that may not keep anything gets no locks either.
  }
}
