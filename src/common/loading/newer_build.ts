/**
 * For whoever has had a page open for so long that files of its build have gone from the widget host. A part of the page that
 * can't be fetched then never comes, and the page offers to load anew.
 */
import { settings } from '../../../settings';
import { MODULE_APPLICATION } from '../../pages/addresses';

/** The longest wait for the answer: whoever asks is about to say that it is the line. */
const PATIENCE_MS = 3000;
const ID = 'ov-newer-build';
const onOwnHost = (path: string) => new URL(`/${path}`, import.meta.url);

/** Answers whether that was why a part has failed to come. */
export async function offerNewerBuild(): Promise<boolean> {
  try {
    const answer = await fetch(onOwnHost('version.html'), { cache: 'no-store', signal: AbortSignal.timeout(PATIENCE_MS) });
    const { version } = (await answer.json()) as { version: string };
    if (version === settings.buildTag) return false;
  } catch {
    return false; // no line, no newer build
  }
  if (!document.getElementById(ID)) document.body.append(drawOffer());
  return true;
}

/** A part of the page that `load` fetches. */
export async function partOfPage<Part>(load: () => Promise<Part>): Promise<Part> {
  try {
    return await load();
  } catch (reason) {
    await offerNewerBuild();
    throw reason;
  }
}

function drawOffer(): HTMLElement {
  const offer = Object.assign(document.createElement('div'), { id: ID, textContent: 'The shop has been renewed. Load the page again to go on.' });
  offer.role = 'alert';
  offer.style.cssText =
    'all: initial; position: fixed; z-index: 2147483647; inset: auto 0 16px; box-sizing: border-box; width: min(440px, 100% - 32px); margin: auto; ' +
    'padding: 12px 16px; display: flex; align-items: center; gap: 16px; border: 1px solid #444; border-radius: 8px; background: #fff; color: #222; font: 16px/1.4 system-ui, sans-serif';
  const button = Object.assign(document.createElement('button'), { type: 'button', textContent: 'Load again' });
  button.style.cssText =
    'all: unset; flex: none; padding: 10px 16px; border: 1px solid; border-radius: 8px; font-weight: 600; cursor: pointer; outline: revert';
  button.addEventListener('click', () => void loadAnew());
  offer.append(button);
  return offer;
}

async function loadAnew(): Promise<void> {
  // A browser that keeps files without asking would take the same ones again.
  await fetch(onOwnHost(MODULE_APPLICATION), { cache: 'reload' }).catch(() => undefined);
  window.location.reload();
}
