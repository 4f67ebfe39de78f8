import { ChangeDetectionStrategy, Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { expect, it } from 'vitest';
import { provideTranslatedTexts } from './translated_texts';

@Component({
  selector: 'ov-bill',
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <button>
      @if (isAdded()) {
        Added
      } @else {
        Add
      }
      To Cart
    </button>
    <p>Total {{ total() }} <b>for</b> {{ count() }} tickets</p>
    @for (line of lines(); track line) {
      {{ line }},
    }
  `,
})
class Bill {
  readonly isAdded = signal(false);
  readonly total = signal('$45');
  readonly count = signal(1);
  readonly lines = signal(['Gin', 'Rum', 'Rye']);
}

/** As browsers do it. */
function translate(page: Node): void {
  const texts = document.createTreeWalker(page, NodeFilter.SHOW_TEXT);
  const found: Text[] = [];
  while (texts.nextNode()) if ((texts.currentNode as Text).data.trim()) found.push(texts.currentNode as Text);
  for (const text of found) {
    const font = document.createElement('font');
    font.appendChild(document.createElement('font')).textContent = text.data.toUpperCase();
    text.replaceWith(font);
  }
}

it('a translated page shows what has changed since, once', () => {
  TestBed.configureTestingModule({ providers: [provideTranslatedTexts()] });
  const fixture = TestBed.createComponent(Bill);
  const { componentInstance: bill, nativeElement: page } = fixture;
  const read = () => {
    fixture.detectChanges();
    return (page as HTMLElement).textContent.replaceAll(/\s+/g, ' ').trim();
  };
  expect(read()).toBe('Add To Cart Total $45 for 1 tickets Gin, Rum, Rye,');
  translate(page as Node);
  expect(read()).toBe('ADD TO CART TOTAL $45 FOR 1 TICKETS GIN, RUM, RYE,');
  bill.isAdded.set(true);
  bill.total.set('$135');
  bill.count.set(3);
  bill.lines.set(['Rye', 'Mezcal', 'Gin']);
  expect(read()).toBe('Added TO CART Total $135 FOR 3 tickets Rye, Mezcal, Gin,');
  translate(page as Node);
  bill.isAdded.set(false);
  bill.lines.set([]);
  expect(read()).toBe('Add TO CART TOTAL $135 FOR 3 TICKETS');
});
