import { installProviders } from '../widgets/deployers/providers';

installProviders(['ProductPageProvider']);
