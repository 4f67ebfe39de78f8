/**
 * Starts a page of the widget host:
 * 1. in a frame, the page around it is asked for the parameters of its API client,
 * 2. meanwhile the library script and the page bundle are injected,
 * 3. with the parameters taken over, the page's module starts on the body.
 */
import { wearLook } from '../../common/widget/page_look';
import { removeStored } from '../../platform/client/page_storage';
import { becomeMainWindow } from '../../platform/runtime/embedder';
import { awaitedByPlatform, PLATFORM_IS_READY } from '../../platform/runtime/platform_ready';
import type { PageModuleName, StartUp } from '../page_table';
import { restoreSession } from './restore_session';

export async function startPage({ module, scripts, growsOnItsOwn }: StartUp): Promise<void> {
  const { utils } = window.orvaliaWidget;
  wearLook(window.name);
  const isReady = utils.isMainWindow() ? undefined : utils.syncSDKParams();
  isReady?.catch(() => undefined); // the module hears of it
  await utils.resource_storage.injectScripts(scripts);
  if (isReady) return boot(module, isReady);
  if (growsOnItsOwn) document.body.style.cssText = 'position: relative; overflow-y: visible';
  return boot(module);
}

/** The phone app has no page around it. It reads the managers that the elements publish on the ready event. */
export async function startPhoneApp({ module, scripts }: StartUp): Promise<void> {
  // The app is its own main window before any other script speaks: whoever shows it in a frame hears nothing of it and can ask it nothing.
  becomeMainWindow();
  if (window.location.href.endsWith('?clear-local-storage')) removeStored('current_merchant');
  const isRestored = restoreSession();
  await window.orvaliaWidget.utils.resource_storage.injectScripts(scripts);
  await isRestored;
  if (document.readyState === 'loading') await new Promise(resolve => window.addEventListener('DOMContentLoaded', resolve));
  await awaitedByPlatform().managers;
  window.orvaliaWidget.isReady = true;
  window.dispatchEvent(new Event(PLATFORM_IS_READY));
  return boot(module);
}

function boot(module: PageModuleName, isReady?: Promise<unknown>): Promise<void> | undefined {
  return window.orvaliaWidget.bootPageModule?.(module, document.body, isReady);
}
