/** For the phone app's page. It has no hidden inner frame, so it answers its own API reads. */
import { CheckStoreAvailabilityWidget } from '../widgets/availability/check_store_availability_widget';
import { Container } from '../widgets/container';
import { installResourceServer } from './runtime/resource_server';
import { orvaliaWidget } from './runtime/orvalia_widget';

installResourceServer();
Object.assign(orvaliaWidget(), { Container, CheckStoreAvailabilityWidget });
