/** The phone app's page has no hidden inner frame, so it answers its own API reads. */
import { installResourceServer } from './runtime/resource_server';

installResourceServer();
