import { type CapacitorConfig } from '@capacitor/cli';

const { ORVALIA_PHONE_APP_ID = 'com.example.kelbrook', ORVALIA_PHONE_APP_NAME = 'Kelbrook Cellars', ORVALIA_PHONE_PAGE_HOST = 'localhost' } = process.env;
const { ORVALIA_PHONE_APP_GOOGLE_CLIENT_ID, ORVALIA_PHONE_APP_GOOGLE_IOS_CLIENT_ID, ORVALIA_PHONE_APP_FACEBOOK_CLIENT_TOKEN } = process.env;

const config: CapacitorConfig = {
  appId: ORVALIA_PHONE_APP_ID,
  appName: ORVALIA_PHONE_APP_NAME,
  webDir: 'dist',
  loggingBehavior: 'none',
  // Phones send the API's cookies only to pages of the API's own site.
  server: { hostname: ORVALIA_PHONE_PAGE_HOST, androidScheme: 'https' },
  // Xcode knows a package by the name of its folder, and takes theirs for others.
  experimental: {
    ios: { spm: { packageOptions: { '@capacitor-firebase/analytics': { symlink: true }, '@capacitor-firebase/messaging': { symlink: true } } } },
  },
  plugins: {
    // The app hides it as soon as the shop is there.
    SplashScreen: { launchShowDuration: 8000 },
    // What comes while the app is open the app shows by itself; an iPhone would show it a second time.
    FirebaseMessaging: { presentationOptions: [] },
    // What is false stays out of the app.
    SocialLogin: {
      providers: {
        apple: true,
        google: Boolean(ORVALIA_PHONE_APP_GOOGLE_CLIENT_ID || ORVALIA_PHONE_APP_GOOGLE_IOS_CLIENT_ID),
        facebook: Boolean(ORVALIA_PHONE_APP_FACEBOOK_CLIENT_TOKEN),
        twitter: false,
      },
    },
  },
};

export default config;
