import { installColorScheme } from './color_scheme';
import { installAnalytics, installStats } from './facades';
import { installIframes } from './iframes';
import { installUtilities } from './install_utilities';
import { installMessages } from './messages';
import { installParameterSync } from './parameter_sync';
import { installRemoteFunction } from './remote_function';
import { installResourceStorage } from './resource_storage';
import { installStorageProvider } from './storage_provider';
import { installUrlParamsManagement } from './url_params_management';
import { installUrlTranslation } from './url_translation';

/** What a merchant's page and the pages of the widget host have in common. */
export function installRuntime(): void {
  // Goes first: the others attach to it.
  installUtilities();
  installMessages();
  installIframes();
  installRemoteFunction();
  installAnalytics();
  installStorageProvider();
  installResourceStorage();
  installUrlTranslation();
  installUrlParamsManagement();
  installColorScheme();
  installParameterSync();
  installStats();
}
