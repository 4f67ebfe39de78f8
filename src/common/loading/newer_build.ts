/**
 * For whoever has had a page open for so long that files of its build have gone from the widget host. A part of the page that
 * can't be fetched then never comes, and the page offers to load anew.
 */
import { settings } from '../../../settings';
import { wait } from '../../platform/client/pause';
import { MOST_TRIES, pauseForFile } from '../../platform/runtime/persistently';
import { offerToLoadAgain } from './offer_to_load_again';

/** The longest wait for the answer: whoever asks is about to say that it is the line. */
const PATIENCE_MS = 3000;

/** Answers whether that was why a part has failed to come. */
export async function offerNewerBuild(): Promise<boolean> {
  try {
    const answer = await fetch(new URL('/version.html', import.meta.url), { cache: 'no-store', signal: AbortSignal.timeout(PATIENCE_MS) });
    const { version } = (await answer.json()) as { version: string };
    if (version === settings.buildTag) return false;
  } catch {
    return false; // no line, no newer build
  }
  offerToLoadAgain('The shop has been renewed. Load the page again to go on.', import.meta.url);
  return true;
}

/**
 * A part of the page that `load` fetches. On one bar of signal what was lost comes a moment later: without this a checkout that
 * has lost one file of thirty would show an error. The build has each `import()` of the application go through here.
 */
export async function partOfPage<Part>(load: () => Promise<Part>, tries = 1): Promise<Part> {
  try {
    return await load();
  } catch (reason) {
    if (tries === MOST_TRIES || (await offerNewerBuild())) throw reason;
    await wait(pauseForFile(tries));
    return partOfPage(load, tries + 1);
  }
}
