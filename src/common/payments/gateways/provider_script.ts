const loads = new Map<string, Promise<void>>();

/**
 * What a provider's script brings to the page: what is there already, else after loading the script. Everybody who asks
 * at once waits for one script element; one that failed makes way for the next attempt.
 */
export async function providerPart<Part>(address: string, find: () => Part | undefined): Promise<Part> {
  const present = find();
  if (present) return present;
  await loadOnce(address);
  const part = find();
  if (!part) throw new Error(`${address} has not brought what it is for.`);
  return part;
}

function loadOnce(address: string): Promise<void> {
  const running = loads.get(address);
  if (running) return running;
  const script = Object.assign(document.createElement('script'), { src: address, async: true });
  const load = new Promise<void>((resolve, reject) => {
    script.addEventListener('load', () => resolve());
    script.addEventListener('error', () => {
      loads.delete(address);
      script.remove();
      reject(new Error(`${address} could not be loaded.`));
    });
  });
  loads.set(address, load);
  document.head.append(script);
  return load;
}
