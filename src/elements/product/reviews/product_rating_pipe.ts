import { Pipe, type PipeTransform } from '@angular/core';

/** A record or a model. */
export interface RatedProduct {
  product_rating?: number;
  number_of_product_ratings?: number;
}

export function isRated(product: RatedProduct | null | undefined): boolean {
  return Number(product?.product_rating) > 0;
}

/** `4.3`, or with room for a sentence `4.3 (8 Reviews)`. */
export function productRating(product: RatedProduct | null | undefined, horizontal = false): string {
  const rating = withOneDecimal(isRated(product) ? product!.product_rating : 0);
  if (!horizontal) return rating;
  return isRated(product) ? `${rating} (${product!.number_of_product_ratings} Reviews)` : 'No Reviews';
}

/** Halves go up: 4.25 is 4.3. */
export function withOneDecimal(value: number | undefined): string {
  return (Math.round(Number(((value ?? 0) * 10).toPrecision(12))) / 10).toFixed(1);
}

@Pipe({ name: 'productRating' })
export class ProductRatingPipe implements PipeTransform {
  readonly transform = productRating;
}
