import { installProviders } from './deployers/providers';

installProviders(['ProductPageProvider']);
