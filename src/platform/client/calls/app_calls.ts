import { apiPath } from '../api_path';
import type { AnswerKind, ServerCalls } from '../server_calls';

export interface IdentityBarcodes {
  enabled?: boolean;
  /** The barcodes by the app's id. */
  app_barcode?: Record<string, { image?: string; raw?: { data?: string } }>;
}

/** A merchant's phone app, named by its bundle. */
export function appData<Kind extends AnswerKind>(api: ServerCalls<Kind>) {
  return {
    getConfiguration: (bundle: string) => api.getJSON<Record<string, unknown>>(apiPath`app_data/${bundle}.json`),
    getIdentityBarcode: (bundle: string) => api.getJSON<IdentityBarcodes>(apiPath`app_data/${bundle}/customer_identity_barcode.json`),
  };
}
