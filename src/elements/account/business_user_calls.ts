import { type EntityReference } from '../../platform/configuration/global_config';
import { type ApiCalls, type ServerRecord } from '../../common/api/api_calls';
import { apiPath, entityPath } from '../../platform/client/api_path';
import { type UserRecord } from '../../common/customer/customer_records';
import { type Id } from '../../platform/records/product_records';

export const getEntityUsers = (api: ApiCalls, entity: EntityReference, limit?: number, skip?: number, ransack_criteria: ServerRecord = {}) =>
  api.getJSON<{ users: UserRecord[]; users_count: number }>(`${entityPath(entity)}/users.json`, { skip, limit, ransack_criteria });

export const getEntityUser = (api: ApiCalls, entity: EntityReference, userId: Id | undefined) =>
  api.getJSON<UserRecord>(entityPath(entity) + apiPath`/users/${userId}.json`);

export const getRoles = (api: ApiCalls, merchantId: Id | undefined) =>
  api.getJSON<{ id: Id | undefined; name: string }[]>(apiPath`merchants/${merchantId}/users/roles.json`);

export const addUser = (api: ApiCalls, merchantId: Id | undefined, entity_params: ServerRecord) =>
  api.tell('POST', apiPath`merchants/${merchantId}/users.json`, { entity_params });
