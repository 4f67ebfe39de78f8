/** What shoppers and critics say about a product. */
export { CustomerReviewsMainComponent } from './reviews/customer_reviews_main';
export { ExternalReviewsMainComponent } from './reviews/external_reviews_main';
export { ReviewStarsComponent } from './reviews/review_stars';
