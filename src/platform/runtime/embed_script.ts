import { installLoader, startWhenInteractive } from './embed_loader';
import { becomeMainWindow } from './embedder';
import { installRuntime } from './install_runtime';
import { installLocationProvider } from './location';
import { bringBackIfLost } from './lost_script';
import { installMainWindowServices } from './main_window_services';
import { installMetadata } from './metadata';

/** Sets up the platform on a merchant's page and starts it. */
export function runEmbedScript(): void {
  becomeMainWindow();
  installRuntime();
  installLocationProvider();
  installMetadata();
  installMainWindowServices();
  installLoader();
  startWhenInteractive();
  bringBackIfLost(/\/orvalia-elements\.js/, () => Boolean(customElements.get('ov-elements.product')));
}
