import { type ApiCalls } from '../../../common/api/api_calls';
import { apiPath, type MaybeId } from '../../../../web_platform/client/api_path';

export interface ReviewedProduct {
  id?: MaybeId;
  merchants?: { merchant_id?: MaybeId }[];
  currentOptionId?: MaybeId;
}

export interface CustomerReviews {
  reviews: { reviewer_name?: string; rating?: number; created_at?: string; review?: string; is_empty_review?: boolean }[];
  /** Spelled so by the server. */
  avarage_rating?: number;
  number_of_ratings?: number;
}

export interface ExternalReviews {
  reviews: { pretty_name?: string; rating?: number | string; acronym?: string; review?: string }[];
  number_of_ratings?: number;
}

export function reviews(api: ApiCalls) {
  const sellerOf = ({ merchants }: ReviewedProduct) => merchants?.[0]?.merchant_id;
  const reviewsOf = (product: ReviewedProduct) => apiPath`merchants/${sellerOf(product)}/product/${product.id}`;
  return {
    customerReviews: (product: ReviewedProduct) => api.getJSON<CustomerReviews>(`${reviewsOf(product)}/customer_reviews.json`),
    externalReviews: (product: ReviewedProduct) =>
      api.getJSON<ExternalReviews>(`${reviewsOf(product)}/external_reviews.json`, { option_id: product.currentOptionId }),
    customerReview: (product: ReviewedProduct, review: string | undefined, rating: number) =>
      api.postJSON(`${reviewsOf(product)}/customer_review.json`, { merchant_id: sellerOf(product), product_id: product.id, review, rating }),
  };
}
