import { afterRenderEffect, Component, ElementRef, inject, input } from '@angular/core';
import { MatProgressSpinner } from '@angular/material/progress-spinner';
import { keptPlaces } from '../../platform/runtime/kept_places';
import { LoadFailed } from '../loading/load_failed';
import { type PagedList } from './paged_list';

/**
 * The end of a list that loads on. As long as it can be seen, or nearly, the next page is wanted; so a short first page
 * is followed by others until the window is full.
 *
 * Until a list has come it has no height, and the browser puts whoever comes back below it. So the first page is wanted wherever
 * he is, and others until the list reaches down to where he was.
 */
@Component({
  selector: 'ov-load-more',
  imports: [LoadFailed, MatProgressSpinner],
  template: `
    @if (list().isLoading()) {
      <mat-progress-spinner class="ov-load-more-spinner" aria-label="Loading" mode="indeterminate" diameter="40" />
    }
    <ov-load-failed [of]="list()"><ng-content /></ov-load-failed>
  `,
  styles: `
    :host {
      display: block;
      min-height: 1px;
    }
    .ov-load-more-spinner {
      margin: 24px auto;
    }
  `,
})
export class LoadMore {
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  readonly list = input.required<PagedList<unknown>>();
  /** How near the end of the list has to be, in pixels. */
  readonly margin = input(0);
  /** Shows how the list stands, and leaves it to others to load on. */
  readonly isManual = input(false);

  constructor() {
    // Watching anew after each page tells at once whether the end is still in sight.
    afterRenderEffect(onCleanup => {
      const list = this.list();
      if (list.isLoading() || this.isManual()) return;
      // After a failure only somebody who scrolls away and back asks again, else a server in trouble would never be left alone.
      let isWanted = !list.errorMsg();
      if (list.isComplete) return;
      const isFirst = list.items().length === 0;
      const observer = new IntersectionObserver(
        entries => {
          const { isIntersecting, boundingClientRect } = entries.at(-1)!;
          const isShown = boundingClientRect.width > 0;
          const isAwaited = isFirst || keptPlaces().isOutOfReach();
          if (isWanted && (isIntersecting || (isShown && isAwaited))) void list.loadMore();
          isWanted ||= !isIntersecting;
        },
        { rootMargin: `${this.margin()}px` },
      );
      observer.observe(this.element);
      onCleanup(() => observer.disconnect());
    });
  }
}
