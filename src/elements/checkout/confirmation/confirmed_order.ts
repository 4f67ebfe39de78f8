import { type ProductModel } from '../../../common/products/product_model';
import { type Id } from '../../../platform/records/product_records';
import { type MerchantModel } from '../../../platform/records/merchant_model';
import { type AddressModel } from '../../../common/customer/address_model';
import { type CustomerModel } from '../../../common/customer/customer_model';
import { type OrderChoices } from '../../../common/ordering/choose/order_choices';

/** A placed order with those who made it and took it; a stored order knows less than one just placed. */
export interface ConfirmedOrder extends OrderChoices {
  readonly merchantId?: Id;
  readonly created_at?: string;
  readonly merchant?: MerchantModel;
  /** Absent for a buyer who is signed out. */
  readonly customerData?: CustomerModel;
  readonly billingAddress?: AddressModel;
  readonly items?: readonly ProductModel[];
}
