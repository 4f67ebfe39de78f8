import { encodeForm } from '../../platform/client/form_encoding';

export type Parameters = Record<string, unknown>;

/** The query is encoded as for all calls; only here a null isn't sent. */
export const encodeUrlRequestParams = (parameters: Parameters = {}): string => encodeForm(parameters, { omitsNull: true });
