import { Component, input } from '@angular/core';
import { SafeHtmlPipe } from '../../../common/markup/safe_html_pipe';
import { type ProductReview } from './product_review';

/** One critic's score, on the critic's own scale, and words. */
@Component({
  selector: 'ov-external-review-line',
  imports: [SafeHtmlPipe],
  template: `
    <div class="ov-review-who">
      <p class="ov-review-rating">
        <span class="ov-review-score ov-primary-alt-color">{{ review().rating }}</span>
        <span class="ov-review-source ov-primary-alt-color">{{ review().acronym }}</span>
      </p>
      <p class="ov-review-name">{{ review().reviewerName }}</p>
    </div>
    <div class="ov-review-text" [innerHTML]="review().review | safeHtml"></div>
  `,
  styleUrl: './review_line.css',
})
export class ExternalReviewLineComponent {
  readonly review = input.required<ProductReview>();
}
