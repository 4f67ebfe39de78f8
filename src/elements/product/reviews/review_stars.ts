import { NgTemplateOutlet } from '@angular/common';
import { booleanAttribute, Component, computed, ElementRef, inject, input, numberAttribute, output } from '@angular/core';
import { mdiStar, mdiStarHalf } from '@mdi/js';
import { Icon } from '../../../common/ui/icon/icon';
import { MerchantColors } from '../../../common/ui/theme/merchant_colors';

const MOST_STARS = 5;

interface Star {
  isColored: boolean;
  isHalf: boolean;
}

/** 3.5 to 3.9 show three and a half stars, 3.1 to 3.4 three. */
export function starsOf(rating = 0): Star[] {
  return Array.from({ length: MOST_STARS }, (_, position) => {
    const rest = rating - position;
    return { isColored: rest >= 0.5, isHalf: rest > 0 && rest < 1 && rating % 1 >= 0.5 };
  });
}

/** Five stars that show a rating, or that choose one by click and by arrow key. */
@Component({
  selector: 'ov-review-stars',
  imports: [Icon, NgTemplateOutlet],
  hostDirectives: [MerchantColors],
  templateUrl: './review_stars.html',
  styleUrls: ['../look.css', './review_stars.css'],
  // To a screen reader a shown rating is one picture, not five things to rate with.
  host: { '[attr.role]': 'clickable() ? null : "img"', '[attr.aria-label]': 'clickable() ? null : description()' },
})
export class ReviewStarsComponent {
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  readonly rating = input(undefined, { transform: (rating: unknown) => numberAttribute(rating, 0) });
  readonly clickable = input(false, { transform: booleanAttribute });
  readonly selectedRating = output<number>();

  protected readonly icons = { mdiStar, mdiStarHalf };
  protected readonly stars = computed(() => starsOf(this.rating()));
  protected readonly description = computed(() => `${this.rating() ?? 0} of ${MOST_STARS} stars`);

  protected step(event: Event, by: number): void {
    if (!this.clickable()) return;
    event.preventDefault();
    const stars = [...this.element.querySelectorAll<HTMLElement>('.clickable')];
    const current = stars.indexOf(event.target as HTMLElement) + 1 || Math.round(this.rating() ?? 0);
    const rating = Math.min(Math.max(current + by, 1), MOST_STARS);
    this.selectedRating.emit(rating);
    stars[rating - 1]?.focus();
  }
}
