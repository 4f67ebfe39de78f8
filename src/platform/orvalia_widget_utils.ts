/** The utilities alone, for pages that don't embed the platform. */
import { installGuestRuntime } from './runtime/install_runtime';

installGuestRuntime();
