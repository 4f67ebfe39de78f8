/** What a page may place of this folder; in one file, because a product's page shows them together. */
export { CustomerReviewsMainComponent } from './customer_reviews_main';
export { ExternalReviewsMainComponent } from './external_reviews_main';
export { ReviewStarsComponent } from './review_stars';
