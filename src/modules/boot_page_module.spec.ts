import { afterEach, expect, it, vi } from 'vitest';
import { bootPageModule } from './boot_page_module';
import { PAGE_MODULES } from './page_modules';

const { orvaliaChat } = PAGE_MODULES;

afterEach(() => {
  PAGE_MODULES.orvaliaChat = orvaliaChat;
});

it('fetches a module at once, starts it when the page is ready, and never when that fails', async () => {
  const start = vi.fn(async () => undefined);
  const load = vi.fn(async () => ({ start }));
  PAGE_MODULES.orvaliaChat = load;
  const body = document.createElement('main');
  let setReady = (): void => undefined;

  const booted = bootPageModule('orvaliaChat', body, new Promise<void>(resolve => (setReady = resolve)));
  expect(load).toHaveBeenCalledOnce();
  await new Promise(resolve => setTimeout(resolve));
  expect(start).not.toHaveBeenCalled();
  setReady();
  await booted;
  expect(start).toHaveBeenCalledExactlyOnceWith(body);

  await expect(bootPageModule('orvaliaChat', body, Promise.reject(new Error('no parameters')))).rejects.toThrow('no parameters');
  expect(start).toHaveBeenCalledOnce();
});
