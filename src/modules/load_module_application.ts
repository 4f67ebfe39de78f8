import { publishLanguage } from '../platform/runtime/own_language';
import type * as moduleApplication from './module_application';

export type ModuleApplication = typeof moduleApplication;

/**
 * Loads the module application from a classic script; `host` is the origin of the widget host. Everybody asks here:
 * by a second address the window would run Angular twice.
 */
export function loadModuleApplication(host: string): Promise<ModuleApplication> {
  publishLanguage();
  return import(`${host}/app/main.js`) as Promise<ModuleApplication>;
}
