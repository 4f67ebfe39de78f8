import { type EntityReference } from '../../platform/configuration/global_config';
import { BANK_PATIENCE_MS } from '../../platform/client/within_patience';
import { type ApiCalls, type ServerRecord } from '../../common/api/api_calls';
import { apiPath, entityPath } from '../../platform/client/api_path';
import { type Invoice } from './invoice';
import { type Id } from '../../platform/records/product_records';

export interface InvoiceOptions {
  ransackCriteria?: ServerRecord;
  withFullData?: boolean;
  sort?: unknown;
}

export function invoices(api: ApiCalls) {
  return {
    fetchInvoices: (entity: EntityReference, skip = 0, limit = 10, { ransackCriteria, withFullData, sort }: InvoiceOptions = {}) =>
      api.getJSON<{ invoices: Invoice[]; count: number }>(`${entityPath(entity)}/payments/invoices/sent.json`, {
        skip,
        limit,
        ransack_criteria: ransackCriteria,
        with_full_data: withFullData,
        sort,
        with_count: true,
      }),
    fetchInvoice: (entity: EntityReference, invoiceId: Id | undefined) =>
      api.getJSON<Invoice>(entityPath(entity) + apiPath`/payments/invoices/sent/${invoiceId}.json`, { with_orders: true }),
    charge: (entity: EntityReference, invoiceId: Id | undefined, parameters: { payment_method_id: Id | undefined }) =>
      api.postJSON<{ error_message?: string }>(
        entityPath(entity) + apiPath`/payments/invoices/sent/${invoiceId}/charge.json`,
        parameters,
        true,
        BANK_PATIENCE_MS,
      ),
  };
}
