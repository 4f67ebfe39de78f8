import { type NotificationAction } from '../../common/dialogs/popup_service';
import { type Id } from '../../platform/records/product_records';
import { type ApiCalls } from '../../common/api/api_calls';
import { apiPath } from '../../platform/client/api_path';

/** What a merchant tells his customers. */
export interface NotificationRecord {
  title: string;
  /** Text, or markup. */
  body?: string | null;
  image_url?: string | null;
  start_date: string;
  /** Absent or false once it is an old one. */
  active?: boolean | null;
  actions?: NotificationAction[] | null;
}

export const getMessages = (api: ApiCalls, merchantId: Id, skip: number, limit: number) =>
  api.getJSON<{ messages?: NotificationRecord[] | null }>(apiPath`users/customer/merchant/${merchantId}/messages.json`, { skip, limit });
