import { encodeForm } from '../../platform/client/form_encoding';

export type Parameters = Record<string, unknown>;

/** As all calls are written; only here a null isn't sent. */
export const encodeUrlRequestParams = (parameters: Parameters = {}): string => encodeForm(parameters, { omitsNull: true });
