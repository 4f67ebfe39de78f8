import { Component, computed, input } from '@angular/core';
import { convertReviewerName, reviewDate, type ProductReview } from './product_review';
import { ReviewStarsComponent } from './review_stars';

/** One shopper's stars and words. */
@Component({
  selector: 'ov-customer-review-line',
  imports: [ReviewStarsComponent],
  template: `
    <div class="ov-review-who">
      <p class="ov-review-rating">
        <span class="ov-review-score ov-primary-alt-color" role="img" [attr.aria-label]="'Received ' + review().rating + ' star rating'">{{
          review().rating
        }}</span>
        <ov-review-stars aria-hidden="true" [rating]="review().rating" />
      </p>
      <p class="ov-review-name">{{ name() }}</p>
      @if (date(); as date) {
        <p class="ov-review-date" [attr.aria-label]="date">{{ date }}</p>
      }
    </div>
    <div class="ov-review-text ov-as-typed" [class.empty-review]="review().isEmpty">{{ review().review }}</div>
  `,
  styleUrl: './review_line.css',
})
export class CustomerReviewLineComponent {
  readonly review = input.required<ProductReview>();
  protected readonly name = computed(() => convertReviewerName(this.review().reviewerName));
  protected readonly date = computed(() => reviewDate(this.review().date));
}
