import { registerPlugin } from '@capacitor/core';
import { type SocialLoginPlugin } from '@capgo/capacitor-social-login';
import { type DeviceSignIn } from '../src/common/customer/device_sign_in';

/** The native side alone: the package's own script brings ways of signing in for browsers, several times as large as the rest of the bridge. */
const SocialLogin = registerPlugin<SocialLoginPlugin>('SocialLogin');

/** Apple's number for a shopper who has closed its sheet. */
const GIVEN_UP = /\b1001\b/;

/** Apple's own sheet, which iPhones have. */
export const appleSignIn: DeviceSignIn = {
  async apple() {
    try {
      // Without an address to send it to, the code is left for our server.
      await SocialLogin.initialize({ apple: { redirectUrl: '', useProperTokenExchange: true } });
      const { result } = await SocialLogin.login({ provider: 'apple', options: { scopes: ['name', 'email'] } });
      const { user, email, givenName, familyName } = result.profile;
      return { user, email, fullName: { givenName, familyName }, identityToken: result.idToken, authorizationCode: result.authorizationCode };
    } catch (reason) {
      if (GIVEN_UP.test(String((reason as Partial<Error> | null)?.message))) return undefined;
      throw reason;
    }
  },
};
