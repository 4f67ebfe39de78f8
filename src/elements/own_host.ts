import { settings } from '../../settings';

const ownScript = document.currentScript instanceof HTMLScriptElement ? document.currentScript.src : '';

/** The origin that the elements' script came from, where everything else of it lies. */
export const widgetHost = ownScript ? new URL(ownScript).origin : settings.widgetHostProduction;
