import { installProviders } from '../scripts/widgets/deployers/providers';

installProviders(['ProductPageProvider']);
