import { drinkOf } from '../api/shop/catalogue.ts';
import { type PageContent, type PageRequest } from './page.ts';

/** What the details of a product link to, each as the page's own address with the property to search for. */
const PROPERTIES = ['type', 'varietal', 'country', 'region', 'proof'];

export async function productPage({ address }: PageRequest): Promise<PageContent> {
  if (PROPERTIES.some(name => address.searchParams.has(name))) return { redirect: `/shop${address.search}` };
  const productId = address.pathname.split('/')[3] || '1001';
  // The page says it to shoppers, its status to search engines.
  return { file: 'product', title: 'Wine', productId, isMissing: !drinkOf(productId) };
}
