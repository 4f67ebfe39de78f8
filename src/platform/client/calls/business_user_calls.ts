import type { MerchantRecord } from '../../records/merchant_model';
import type { Id } from '../../records/product_records';
import type { AnswerKind, ServerCalls } from '../server_calls';

export interface BusinessUser {
  merchant_app_user: { id?: Id; name?: string; email?: string; merchant?: (MerchantRecord & { merchant?: MerchantRecord }) | null };
}

/** Accounts of a merchant's users, and who of a distributor's own people is signed in. */
export function businessAccounts<Kind extends AnswerKind>(api: ServerCalls<Kind>) {
  return {
    signIn: (credentials: object) => api.postJSON<BusinessUser>('users/sign_in.json', credentials),
    signOut: () => api.tell('POST', 'users/sign_out.json'),
    resetPassword: (user: object) => api.tell('POST', 'users/reset_password.json', user),
    getCurrent: (fullError?: boolean) => api.getJSON<BusinessUser>('users/current_user.json', {}, fullError),
    getCurrentOfDistributor: (fullError?: boolean) => api.getJSON<Record<string, unknown>>('distributor_users.json', {}, fullError),
  };
}
