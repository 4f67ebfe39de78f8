import { type GlobalConfig } from '../../../web_platform/configuration/global_config';
import { type Id } from '../../../web_platform/records/product_records';
import { sameId } from '../../../web_platform/records/same_id';
import { findAction } from '../../common/action_names';
import { openConsumerPage } from '../inline/inline_widget';
import { switchStore } from './switch_store';

/** What a page full of products leaves to the merchant's page around it. */
export function performOnPage({ merchantConfigs = [] }: GlobalConfig, name: string, given: unknown): void {
  const { merchant_id, id } = Object(given) as { merchant_id?: Id; id?: Id };
  const action = findAction(name)?.name;
  if (action === 'changeMerchant' && merchant_id != null) {
    const stores = merchantConfigs.map(({ merchant }) => merchant);
    switchStore({ merchant: stores.find(store => sameId(store.id, merchant_id)) ?? { id: merchant_id }, otherMerchants: stores });
  } else if (action === 'openConsumerPage' && id != null) {
    void openConsumerPage(id);
  }
}
