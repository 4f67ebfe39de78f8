import { settings } from '../../settings';
import { runningScript } from '../platform/runtime/page_scripts';

const script = runningScript();
const ownScript = script instanceof HTMLScriptElement ? script.src : '';

/** The origin that the elements' script came from, where everything else of it lies. */
export const ownHost = ownScript ? new URL(ownScript).origin : settings.widgetHostProduction;
