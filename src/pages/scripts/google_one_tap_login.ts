/** Offers Google's one-tap sign-in and hands the credential to the page around this one. */
import { postTokenToEmbedder } from './embedder_messages';
import { withGoogleIdentity } from './google_identity';

withGoogleIdentity(
  '[initializeGoogleSigninOneTapAuthIfLoaded] Google signin sdk not loaded',
  token => void postTokenToEmbedder({ key: 'googleOneTapAuthSuccess', token }),
  identity => identity.prompt(),
);
