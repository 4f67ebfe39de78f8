/** Cart lines made from what the server keeps, and the other way round. */
import { sameId } from '../records/same_id';
import type { CartItem, CartLine, ServerCartItem } from './cart_records';
import type { ProductRecord, ProductOption } from '../records/product_records';
import { selectedModifiers } from './product_key';

/** Gives the product the option of its first merchant; nothing when that merchant doesn't offer it. */
export function attachProductOption(product: ProductRecord, optionId: unknown): ProductRecord | undefined {
  if (!product.merchants?.length) return undefined;
  try {
    const option = product.merchants[0]!.product_options!.find(({ option_id }) => sameId(option_id, optionId));
    if (!option) return undefined;
    product.option = option;
    return product;
  } catch (error) {
    console.error('Failed attaching option to product', product, error);
    return undefined;
  }
}

/** The key "m1_gift" names the modifier m1. */
export function addIdToCartItems<Modifier extends { key: unknown; id?: string }>(modifiers: Modifier[]): Modifier[] {
  for (const modifier of modifiers) modifier.id = String(modifier.key).split('_')[0]!;
  return modifiers;
}

/** Selects what the item names among the modifiers that the option still offers. */
export function constructProductModifiers(product: ProductRecord, item: ServerCartItem): ProductRecord {
  const { option } = product;
  if (!option) return product;
  option.selected_product_modifiers = [];
  try {
    option.selected_product_modifiers = addIdToCartItems(item.product_modifiers!).flatMap(
      ({ id }) => option.product_modifiers!.find(offered => sameId(offered.id, id)) ?? [],
    );
  } catch (error) {
    console.error('Failed constructing product modifiers', product, error);
  }
  return product;
}

export function lineOf(item: ServerCartItem & { product: ProductRecord }): CartLine {
  const { product, estimated_price, original_price } = item;
  if (item.stock_unit) product.stock_unit = item.stock_unit;
  attachProductOption(product, item.option_id);
  constructProductModifiers(product, item);
  const option: ProductOption = (product.option ??= { option_id: item.option_id, quantity: 0 });
  Object.assign(option, { original_price, estimated_price, price: estimated_price });
  return {
    ...product,
    option,
    quantity: Number(item.quantity) || 0,
    merchant_id: option.merchant_id,
    // Some answers mark the product in place of the line.
    stored_item_action: item.stored_item_action ?? product.stored_item_action,
    price: estimated_price,
    estimated_price,
    original_price,
    estimated_total_price: item.estimated_total_price,
    original_total_price: item.original_total_price,
    error_message: item.error_message,
  };
}

export function itemOf({ id, option, quantity, stock_unit, stored_item_action }: CartLine): CartItem {
  return { product_id: id, option_id: option?.option_id, quantity, product_modifiers: selectedModifiers(option), stock_unit, stored_item_action };
}
