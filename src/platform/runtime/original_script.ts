import { settings } from '../../../settings';
import { windowState } from '../window/window_store';
import { ADDED_SCRIPT, addScript } from './page_elements';
import { runningScript } from './page_scripts';
import { hostOfScript } from './widget_host';

const askedFor = windowState('originals', () => new Set<string>());

/**
 * Plugins that speed up a merchant's site keep copies of our scripts there, often in one file with others, and for longer than the
 * widget host keeps the other files of their build. So a copy does nothing but ask for the original, and runs only when that can't
 * be had.
 */
export function runOriginal(file: string, run: () => void): void {
  const script = runningScript() as HTMLScriptElement | null;
  const { src = '', id } = script ?? {};
  // Some of them put a copy in the place of whatever script a page adds.
  const isAnswer = id === ADDED_SCRIPT && askedFor().has(file);
  if (isAnswer || hostOfScript(src)) return run();
  // Our scripts tell by the element what the page still waits for. What else is in the file may look for it now.
  if (src.includes('/orvalia-')) setTimeout(() => script!.remove());
  if (askedFor().has(file)) return;
  askedFor().add(file);
  addScript(`${settings.widgetHostProduction}/${file}`, null, run);
}
