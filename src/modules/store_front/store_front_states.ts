import { SEARCH_SCREEN } from '../../common/products/first_search';

/** The screens of the store front, by their addresses. */
export const STORE_FRONT_STATES = {
  'widget.search': SEARCH_SCREEN,
  'widget.containers': '/widget/:merchant_id/containers?nav_path&style',
  'widget.product': '/widget/:merchant_id/product/:product_id?nav_path&option_id&style',
  widget: '/widget/:merchant_id?style',
};
