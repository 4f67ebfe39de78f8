import { PLATFORM_IS_READY } from '../../platform/runtime/platform_ready';
import { onceInWindow } from '../../platform/window/window_store';

/** What fails together, because the line or the server is down, is tried again together, also when the line comes back. */
const failedLoads = () =>
  onceInWindow('failed loads', () => {
    window.addEventListener('online', retryAll);
    // The platform's scripts may come after the patience of the first elements.
    window.addEventListener(PLATFORM_IS_READY, retryAll);
    return new Set<() => void>();
  });

/** Returns the function that takes the load out again. */
export function retryWithOthers(retry: () => void): () => void {
  const loads = failedLoads();
  loads.add(retry);
  return () => void loads.delete(retry);
}

export function retryAll(): void {
  const retries = [...failedLoads()];
  failedLoads().clear();
  for (const retry of retries) retry();
}
