import { beforeEach, expect, it, vi } from 'vitest';
import { awaitedByPlatform } from '../../platform/runtime/platform_ready';
import { startPage, startPhoneApp } from './start_up';

const scripts = ['scripts/library_full.js?v=1', 'scripts/widget_mobile_bundle.js?v=1'];
let steps: string[];
let isFramed: boolean;
let finishSync: (failure?: Error) => void;

beforeEach(() => {
  steps = [];
  isFramed = false;
  document.body.removeAttribute('style');
  const step = (name: string) => void steps.push(name);
  const utils = {
    isMainWindow: () => !isFramed,
    resource_storage: { injectScripts: async (paths: string[]) => step(`inject ${paths.length}`) },
    syncSDKParams: () =>
      new Promise<void>((resolve, reject) => {
        finishSync = failure => (failure ? reject(failure) : resolve());
      }).then(() => step('synced')),
  };
  const bootPageModule = async (module: string, _body: HTMLElement, isReady?: Promise<unknown>) => {
    step('fetch');
    await isReady;
    step(`start ${module}`);
  };
  vi.stubGlobal('orvaliaWidget', { utils, bootPageModule });
  // The page of these tests knows no styles.
  vi.stubGlobal('CSS', { supports: () => false });
});

it('starts a page of its own at once and lets it grow', async () => {
  await startPage({ module: 'orvaliaContainers', scripts, growsOnItsOwn: true });
  expect(steps).toEqual(['inject 2', 'fetch', 'start orvaliaContainers']);
  expect(document.body.style).toMatchObject({ position: 'relative', overflowY: 'visible' });
});

it('starts a framed page after its client has the parameters of the page around it', async () => {
  isFramed = true;
  const started = startPage({ module: 'orvaliaContainers', scripts, growsOnItsOwn: true });
  await vi.waitFor(() => expect(steps).toEqual(['inject 2', 'fetch']));
  finishSync();
  await started;
  expect(steps.slice(2)).toEqual(['synced', 'start orvaliaContainers']);
  expect(document.body.style.position).toBe('');
});

it('announces the phone app before it starts', async () => {
  window.addEventListener('OV_orvaliaWidgetReady', () => steps.push('ready'), { once: true });
  await startPhoneApp({ module: 'starter', scripts });
  expect(steps).toEqual(['inject 2', 'ready', 'fetch', 'start starter']);
});

it('lets the phone app find its managers when it starts', async () => {
  let finishLoading: () => void;
  awaitedByPlatform().managers = new Promise<void>(resolve => (finishLoading = resolve)).then(() => void steps.push('managers'));
  const started = startPhoneApp({ module: 'starter', scripts });
  await vi.waitFor(() => expect(steps).toEqual(['inject 2']));
  finishLoading!();
  await started;
  expect(steps).toEqual(['inject 2', 'managers', 'fetch', 'start starter']);
});

it.each([
  ['?clear-local-storage', null],
  ['?clear-local-storage&app-id=7', '12'],
])('the address %s leaves the remembered store at %s', async (query, store) => {
  history.replaceState(null, '', `/${query}`);
  localStorage.setItem('current_merchant', '12');
  await startPhoneApp({ module: 'starter', scripts });
  expect(localStorage.getItem('current_merchant')).toBe(store);
});
