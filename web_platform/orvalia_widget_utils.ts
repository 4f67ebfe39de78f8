/** The utilities alone, for pages that don't embed the platform. */
import { installRuntime } from './runtime/install_runtime';
import { installLocationClient } from './runtime/location';

installRuntime();
installLocationClient();
