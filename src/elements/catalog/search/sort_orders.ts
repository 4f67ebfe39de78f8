/** The orders in which a list of products can be had. */
export const SORT_ORDERS = [
  { label: 'Trending', order: '' },
  { label: 'Name: A to Z', order: 'name asc' },
  { label: 'Name: Z to A', order: 'name desc' },
  { label: 'Price: Low to High', order: 'price asc' },
  { label: 'Price: High to Low', order: 'price desc' },
];
