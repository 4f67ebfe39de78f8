import type { ApiResult } from '../client/json_requests';
import type { CustomerUser } from '../client/records';
import type { Id } from './product_records';

export type SignInType = 'user' | 'token' | 'facebook' | 'apple' | 'google' | 'universal';

export interface SignInData {
  email?: string;
  password?: string;
  phone_number?: string;
  token?: string;
  /** Facebook's token is spelled in its own way. */
  accessToken?: string;
  access_token?: string;
  date_of_birth?: unknown;
  [field: string]: unknown;
}

interface SignedInUser {
  customer_user?: CustomerUser;
  merchant_app_user?: { name?: string; email?: string; merchant?: unknown };
}

/** The package name identifies the phone app that asks. */
export function signInWith(type: SignInType, data: SignInData, merchantId: Id, packageName?: string): ApiResult<SignedInUser> {
  if (data && Object.keys(data).length > 0) {
    const { emailPass, universal, token, facebook, google, apple } = window.Sarvik.signIn.with;
    switch (type) {
      case 'user':
        return emailPass(data.email!, data.password!, packageName);
      case 'universal':
        return universal(data.email!, data.password!);
      case 'token':
        return token(data.phone_number!, data.token!, packageName);
      case 'facebook':
        return facebook(data.accessToken!, merchantId, data.date_of_birth, packageName);
      case 'google':
        return google(data.access_token!, merchantId, data.date_of_birth, packageName);
      case 'apple':
        return apple(data, merchantId, packageName);
    }
  }
  throw new Error('type must be user, token, facebook, apple, google or universal and have data');
}
