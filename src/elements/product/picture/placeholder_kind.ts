import { type ProductRecord } from '../../../platform/records/product_records';

/** Each has a drawing on the widget host, see `defaultPictures()`. */
const KINDS = new Set(
  (
    'beer blend bourbon brandy can cider cigar cigarette cigars cognac dessert fortified gin glassware grappa keg combo lighter liqueur mezcal mixers port ' +
    'product red rose rum sake scotch snacks soft-drinks sparkling spirits tequila tobacco vermouth vodka vsop water whiskey white wine'
  ).split(' '),
);

/** The drawing that stands for a product without a picture. */
export function placeholderKind({ merchants, basic_category, views }: Pick<ProductRecord, 'merchants' | 'basic_category' | 'views'>): string {
  const options = merchants?.[0]?.product_options ?? [];
  const units = options.map(option => option.option_params?.size?.unit);
  const candidates = [options[0]?.stock_components?.length ? 'combo' : undefined, units.find(unit => unit?.trim()), basic_category, views];
  return (
    candidates
      .flat()
      .map(candidate => candidate?.replaceAll('_', '-'))
      .find(candidate => KINDS.has(candidate!)) ?? 'product'
  );
}

/** The drawing's file on the widget host. */
export function placeholderFile(kind: string): string {
  return `images/default_${kind.replaceAll('-', '_')}_image.${kind === 'combo' ? 'png' : 'svg'}`;
}
