/** For the phone app's page. It has no hidden inner frame, so it answers its own API reads. */
import { CheckStoreAvailabilityWidget } from './availability/check_store_availability_widget';
import { Container } from './container';
import { installResourceServer } from '../platform/runtime/resource_server';
import { orvaliaWidget } from '../platform/runtime/orvalia_widget';

installResourceServer();
Object.assign(orvaliaWidget(), { Container, CheckStoreAvailabilityWidget });
