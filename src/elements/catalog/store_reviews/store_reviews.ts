import { Component, computed, DestroyRef, inject, input, linkedSignal, signal } from '@angular/core';
import { mdiStar, mdiStarOutline } from '@mdi/js';
import { fromJson } from '../../../common/ui/from_json';
import { Icon } from '../../../common/ui/icon/icon';
import { MerchantColors } from '../../../common/ui/theme/merchant_colors';

/** A review in the form in which the maps service describes places. */
export interface StoreReview {
  rating: number;
  author_name: string;
  profile_photo_url: string;
  /** "a month ago" */
  relative_time_description: string;
  text: string;
}

const MIN_RATING_TO_SHOW = 4;
const INTERVAL_MS = 8000;

/** A store's good reviews, one at a time. */
@Component({
  selector: 'ov-store-reviews',
  imports: [Icon],
  hostDirectives: [MerchantColors],
  templateUrl: './store_reviews.html',
  styleUrl: './store_reviews.css',
})
export class StoreReviewsComponent {
  readonly reviews = input<string | StoreReview[] | null>();

  /** A text that is no list at all leaves the reviews before it on show. */
  protected readonly reviewsArray = linkedSignal<unknown, StoreReview[]>({
    source: this.reviews,
    computation: (given, previous) => {
      const list = fromJson<StoreReview[]>(given as string);
      if (list === undefined && typeof given === 'string') return previous?.value ?? [];
      return Array.isArray(list) ? list.filter(({ rating }) => rating >= MIN_RATING_TO_SHOW) : [];
    },
  });
  protected readonly selected = signal(0);
  /** A shorter list starts from the beginning. */
  protected readonly review = computed(() => this.reviewsArray()[this.selected()] ?? this.reviewsArray()[0]);
  protected readonly stars = computed(() => [0, 1, 2, 3, 4].map(star => (this.review()!.rating > star ? mdiStar : mdiStarOutline)));

  constructor() {
    const rotation = setInterval(() => this.incSelected(), INTERVAL_MS);
    inject(DestroyRef).onDestroy(() => clearInterval(rotation));
  }

  incSelected(): void {
    const count = this.reviewsArray().length;
    if (count) this.selected.update(selected => (selected + 1) % count);
  }
}
