import { Pipe, type PipeTransform } from '@angular/core';

export interface RatedProduct {
  hasRating?: boolean;
  product_rating?: number;
  number_of_product_ratings?: number;
}

/** `4.3`, or with room for a sentence `4.3 (8 Reviews)`. */
export function productRating(product: RatedProduct | null | undefined, horizontal = false): string {
  const rating = withOneDecimal(product?.hasRating ? product.product_rating : 0);
  if (!horizontal) return rating;
  return product?.hasRating ? `${rating} (${product.number_of_product_ratings} Reviews)` : 'No Reviews';
}

/** Halves go up: 4.25 is 4.3. */
export function withOneDecimal(value: number | undefined): string {
  return (Math.round(Number(((value ?? 0) * 10).toPrecision(12))) / 10).toFixed(1);
}

@Pipe({ name: 'productRating' })
export class ProductRatingPipe implements PipeTransform {
  readonly transform = productRating;
}
