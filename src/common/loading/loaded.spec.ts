import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { expect, it } from 'vitest';
import { LoadFailed } from './load_failed';
import { loaded } from './loaded';

const city = signal<string | undefined>(undefined);
let answers: { city: string; give(text: string): void; refuse(reason: unknown): void }[];

@Component({
  imports: [LoadFailed],
  template: `<p>{{ offers.state() }} {{ offers.value() }}</p>
    <ov-load-failed [of]="offers">No offers.</ov-load-failed>`,
})
class Offers {
  readonly offers = loaded({
    for: () => (city() ? { city: city()! } : undefined),
    ask: question => new Promise<string>((give, refuse) => answers.push({ ...question, give, refuse })),
  });
}

it('shows the newest answer, keeps it while the same question is asked again, and offers to try again', async () => {
  answers = [];
  const fixture = TestBed.createComponent(Offers);
  const page = fixture.nativeElement as HTMLElement;
  const shown = async () => {
    await new Promise(resolve => setTimeout(resolve));
    fixture.detectChanges();
    return page.textContent.trim().replace(/\s+/g, ' ');
  };
  expect(await shown()).toBe('idle');
  city.set('Rome');
  expect(await shown()).toBe('loading');
  city.set('Paris');
  await shown();
  answers[1]!.give('a');
  answers[0]!.give('late');
  expect(await shown()).toBe('ready a');

  fixture.componentInstance.offers.reload();
  expect(await shown()).toBe('loading a');
  answers[2]!.refuse('Server down');
  expect(await shown()).toBe('failed aNo offers.Try again');
  expect(fixture.componentInstance.offers.error()).toBe('Server down');
  page.querySelector('button')!.click();
  await shown();
  answers[3]!.give('b');
  expect(await shown()).toBe('ready b');

  city.set('Oslo');
  expect(await shown()).toBe('loading');
  expect(answers.map(answer => answer.city)).toEqual(['Rome', 'Paris', 'Paris', 'Paris', 'Oslo']);
});
