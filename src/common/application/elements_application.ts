import { type ApplicationRef, CSP_NONCE, ErrorHandler } from '@angular/core';
import { createApplication, REMOVE_STYLES_ON_COMPONENT_DESTROY } from '@angular/platform-browser';
import { addListener } from '../../platform/runtime/messages';
import { pageNonce } from '../../platform/runtime/page_nonce';
import { onceInWindow } from '../../platform/window/window_store';
import { forgetSecretsOnLeaving } from '../forms/forget_secrets';
import { readPlainDigits } from '../forms/plain_digits';
import { scrollPastNumbers } from '../forms/scroll_past_numbers';
import { offerNewerBuild } from '../loading/newer_build';
import { keepFocus } from '../ui/kept_focus';
import { ignoreSecondPresses, notePanelOpened } from '../ui/second_press';
import { windowPage } from '../window_page';
import { provideElementServices } from './element_services';
import { provideTranslatedTexts } from './translated_texts';

/** What Angular reports when a part of a template can't be fetched. */
const LOST_PART = -750;

class PageErrors extends ErrorHandler {
  override handleError(error: unknown): void {
    super.handleError(error);
    if ((error as { code?: unknown } | null)?.code === LOST_PART) void offerNewerBuild();
  }
}

/** The window's one Angular application, shared by the custom elements and the page module. */
export function elementsApplication(): Promise<ApplicationRef> {
  return onceInWindow('angularApplication', () => {
    keepFocus();
    forgetSecretsOnLeaving();
    readPlainDigits();
    scrollPastNumbers();
    ignoreSecondPresses();
    addListener('panelOpened', notePanelOpened);
    return createApplication({
      providers: [
        { provide: ErrorHandler, useClass: PageErrors },
        { provide: CSP_NONCE, useFactory: () => pageNonce() || null },
        // A loading mark that comes and goes would have the browser style the whole page anew each time, in the middle of scrolling.
        { provide: REMOVE_STYLES_ON_COMPONENT_DESTROY, useValue: false },
        provideElementServices(),
        provideTranslatedTexts(),
        ...(windowPage().providers ?? []),
      ],
    });
  });
}
