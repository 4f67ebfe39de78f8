import { installColorScheme } from './color_scheme';
import { installAnalytics, installStats } from './facades';
import { findEmbedder } from './find_embedder';
import { installIframes } from './iframes';
import { installUtilities } from './install_utilities';
import { installLocationClient } from './location';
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
  installStats();
}

/** The same for a window that doesn't run the embed script. */
export function installGuestRuntime(): void {
  findEmbedder();
  installRuntime();
  installParameterSync();
  installLocationClient();
}
