import { type SarvikApiService } from '../api/sarvik_api_service';

/**
 * What customer and customer manager ask of the API server. They stand in the small script that every merchant's page
 * loads, so they take these few operations as a parameter and import none of the service's other families.
 */
export type CustomerApi = Pick<SarvikApiService, 'Customer' | 'CustomerUser' | 'PaymentMethods' | 'Addresses' | 'getMerchantRelatedInfo' | 'knownUserId'>;
