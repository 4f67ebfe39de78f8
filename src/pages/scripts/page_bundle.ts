/**
 * Lets a page start its module. The same script stands under the names of the libraries and of all page bundles,
 * by which pages and merchants' sites load it: the module application holds what these once held.
 */
import type { PageModuleName } from '../page_table';
import { loadModuleApplication } from '../../modules/load_module_application';
import { orvaliaWidget } from '../../platform/runtime/orvalia_widget';
import { persistently } from '../../platform/runtime/persistently';

declare module '../../platform/runtime/orvalia_widget' {
  interface OrvaliaWidget {
    /**
     * Starts a page module on an element, the body by default. Its code is fetched at once; it starts when
     * `isReady` has resolved, and never when that fails.
     */
    bootPageModule?: (name: PageModuleName, element?: HTMLElement, isReady?: Promise<unknown>) => Promise<void>;
  }
}

// Where no embed script has named the widget host, this is one of its own pages.
const application = persistently(() => loadModuleApplication(orvaliaWidget().hostName || window.location.origin));
application.catch(() => {
  // The failure reaches whoever starts a module.
});

orvaliaWidget().bootPageModule = async (name, element, isReady) => (await application).bootPageModule(name, element, isReady);
