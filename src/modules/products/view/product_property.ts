import { propertyMember, type SearchQuery } from '../../../platform/runtime/search_address';

/** A detail of a product that was clicked, with the searches for everything else that has it. */
export interface ProductProperty {
  prop: string;
  val: string;
  /** "Merlot, Syrah" are two. */
  valArray: string[];
  /** One search for each value, and one for all of them. */
  queryParams: SearchQuery[];
  queryParamsBase: SearchQuery;
}

export function productProperty(prop: string, val: string): ProductProperty {
  const valArray = val.replace(/,\s+/g, ',').split(',');
  const search = (values: string[]): SearchQuery => ({ [propertyMember(prop)]: values });
  return { prop, val, valArray, queryParams: valArray.map(value => search([value])), queryParamsBase: search(valArray) };
}
