import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { expect, it } from 'vitest';
import { RowOperation } from './row_operation';

@Component({ selector: 'ov-row', template: `<button (click)="run(answer)">Delete</button>` })
class Row extends RowOperation<string> {
  protected readonly answer = Promise.resolve('done');
}

@Component({
  imports: [Row],
  template: `
    <button>The page's first</button>
    @if (!isDone()) {
      <p><ov-row (onComplete)="isDone.set(true)" /></p>
    }
  `,
})
class Page {
  readonly isDone = signal(false);
}

it('a press that took no focus, as in Safari, leads to no other place of the page', async () => {
  const fixture = TestBed.createComponent(Page);
  document.body.append(fixture.nativeElement as Node);
  await fixture.whenStable();
  (fixture.nativeElement as HTMLElement).querySelector<HTMLButtonElement>('ov-row button')!.click();
  await fixture.whenStable();
  await expect.poll(() => fixture.componentInstance.isDone()).toBe(true);
  await fixture.whenStable();
  expect(document.activeElement).toBe(document.body);
});
