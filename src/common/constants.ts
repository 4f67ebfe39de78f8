import { settings } from '../../settings';

/** Base address of our own pictures; a file name follows. */
export const OV_ASSETS = `${settings.assetHost}/`;

/** The page runs inside the phone app on a device. */
export const IN_NATIVE_APP_MODE = 'orvaliaPhoneBridge' in window;

/** The page runs under a test runner, where scripts of others are not loaded. */
export const IN_UNIT_TEST_MODE = '__vitest_worker__' in window;
