import { type ApplicationRef, CSP_NONCE } from '@angular/core';
import { createApplication, REMOVE_STYLES_ON_COMPONENT_DESTROY } from '@angular/platform-browser';
import { pageNonce } from '../../platform/runtime/page_nonce';
import { onceInWindow } from '../../platform/runtime/window_store';
import { keepDialogsAsLayers } from '../dialogs/dialogs_as_layers';
import { windowPage } from '../window_page';
import { provideElementServices } from './element_services';

/** The window's one Angular application, shared by the custom elements and the page module. */
export function elementsApplication(): Promise<ApplicationRef> {
  return onceInWindow('angularApplication', () => {
    keepDialogsAsLayers();
    return createApplication({
      providers: [
        { provide: CSP_NONCE, useFactory: () => pageNonce() || null },
        // A loading mark that comes and goes would have the browser style the whole page anew each time, in the middle of scrolling.
        { provide: REMOVE_STYLES_ON_COMPONENT_DESTROY, useValue: false },
        provideElementServices(),
        ...(windowPage().providers ?? []),
      ],
    });
  });
}
