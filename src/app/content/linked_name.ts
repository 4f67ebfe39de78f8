/** "2 oz Gin (London)" with the product "Gin": what stands before the link, the link, and the rest. All of it is the link when the product isn't named. */
export function linkedName(ingredient: string, product: string | undefined): [before: string, link: string, after: string] {
  const start = product ? ingredient.indexOf(product) : -1;
  if (!product) return [ingredient, '', ''];
  return start < 0 ? ['', ingredient, ''] : [ingredient.slice(0, start), product, ingredient.slice(start + product.length)];
}
