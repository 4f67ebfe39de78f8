import { type PageContent, type PageRequest } from './page.ts';

/** What the details of a product link to, each as the page's own address with the property to search for. */
const PROPERTIES = ['type', 'varietal', 'country', 'region', 'proof'];

export async function productPage({ address }: PageRequest): Promise<PageContent> {
  const isSearch = PROPERTIES.some(name => address.searchParams.has(name));
  return isSearch ? { redirect: `/shop${address.search}` } : { file: 'product', title: 'Wine', productId: address.pathname.split('/')[3] || '1001' };
}
