/** The phone app's page bundle. No page around the app could tell where the shopper is, so it finds out itself. */
import { settings } from '../../settings';
import { becomeMainWindow } from '../../web_platform/runtime/embedder';
import { installLocationProvider } from '../../web_platform/runtime/location';
import './page_bundle';

// Whoever shows the app in a frame hears nothing of it and can ask it nothing.
becomeMainWindow();
window.Sarvik.setClientOrigin(`app://${settings.phoneAppId}`);
installLocationProvider();
