/** The phone app's page bundle. No page around the app could tell where the shopper is, so it finds out itself. */
import { settings } from '../../../settings';
import { installLocationProvider } from '../../platform/runtime/location';
import './page_bundle';

window.Sarvik.setClientOrigin(`app://${settings.phoneAppId}`);
installLocationProvider();
