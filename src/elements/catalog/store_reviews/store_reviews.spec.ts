import { TestBed } from '@angular/core/testing';
import { afterEach, expect, it, vi } from 'vitest';
import { StoreReviewsComponent } from './store_reviews';

afterEach(() => void vi.useRealTimers());

it('shows good reviews in turn', async () => {
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] });
  vi.spyOn(console, 'warn').mockReturnValue();
  const fixture = TestBed.createComponent(StoreReviewsComponent);
  const page = fixture.nativeElement as HTMLElement;
  const give = async (reviews: string) => {
    fixture.componentRef.setInput('reviews', reviews);
    await fixture.whenStable();
    return page.querySelector('.ov-reviews-text')?.textContent;
  };
  const after = async (time: number) => {
    vi.advanceTimersByTime(time);
    await fixture.whenStable();
    return page.querySelector('.ov-reviews-text')?.textContent;
  };
  const reviews = ([3.9, 4, 4.5, 5] as const).map(rating => ({ rating, text: `${rating}`, author_name: 'Ann', relative_time_description: 'now' }));

  expect(await give(JSON.stringify(reviews))).toBe('4');
  expect([await after(8000), await after(8000), await after(8000)]).toEqual(['4.5', '5', '4']);
  page.querySelectorAll<HTMLElement>('.ov-reviews-circle')[2]!.click();
  expect([await after(0), await after(8000)]).toEqual(['5', '4']);
  expect(await give('[broken')).toBe('4');
  expect(await give(JSON.stringify(reviews.slice(0, 1)))).toBeUndefined();
});
