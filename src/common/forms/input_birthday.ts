import { Component, computed, linkedSignal, model, type OnInit } from '@angular/core';
import { MatFormFieldModule } from '@angular/material/form-field';
import { MatInput } from '@angular/material/input';
import { format, getDaysInMonth, isValid, parseISO } from 'date-fns';

const MOST_YEARS = 130;
const MONTHS = Array.from({ length: 12 }, (_, month) => ({ value: month + 1, name: format(new Date(2000, month), 'MMMM') }));

interface Choice {
  day?: number;
  month?: number;
  year?: number;
}

/**
 * `<ov-input-birthday [(date)]="birthday" />`: day, month and year of a `2000-02-29`. A birthday is a day on the calendar and
 * no instant, which would be another day elsewhere. As long as the three choices are no day, the date stays as it was.
 */
@Component({
  selector: 'ov-input-birthday',
  imports: [MatFormFieldModule, MatInput],
  template: `
    @for (list of lists(); track list.label) {
      <mat-form-field class="ov-birthday-list" appearance="outline" subscriptSizing="dynamic" hideRequiredMarker>
        <mat-label>{{ list.label }}</mat-label>
        <select #field matNativeControl required [disabled]="list.options.length === 0" (change)="choose(list.part, field.value)">
          <option value="" [selected]="!choice()[list.part]"></option>
          @for (option of list.options; track option.value) {
            <option [value]="option.value" [selected]="option.value === choice()[list.part]">{{ option.name }}</option>
          }
        </select>
      </mat-form-field>
    }
  `,
  styles: `
    :host {
      display: grid;
      grid-template-columns: 3fr 5fr 4fr;
      gap: 8px;
    }
    .ov-birthday-list {
      min-width: 0;
    }
  `,
  host: { role: 'group', 'aria-label': 'Birthday' },
})
export class InputBirthday implements OnInit {
  /** Without one, the lists begin with today. */
  readonly date = model<string>();

  protected readonly choice = linkedSignal<string | undefined, Choice>({
    source: this.date,
    computation: (text, previous) => (previous && text === textOf(previous.value) ? previous.value : choiceOf(text)),
  });

  protected readonly lists = computed(() => {
    const { month, year } = this.choice();
    const newest = new Date().getFullYear();
    return [
      { label: 'Day', part: 'day' as const, options: month && year ? numbers(getDaysInMonth(new Date(year, month - 1)), day => day + 1) : [] },
      { label: 'Month', part: 'month' as const, options: MONTHS },
      { label: 'Year', part: 'year' as const, options: numbers(MOST_YEARS, years => newest - years) },
    ];
  });

  ngOnInit(): void {
    if (!this.date()) this.date.set(format(new Date(), 'yyyy-MM-dd'));
  }

  protected choose(part: keyof Choice, value: string): void {
    const choice = { ...this.choice(), [part]: Number(value) || undefined };
    // A day that the month doesn't have has to be chosen again.
    if (choice.year && choice.month && choice.day! > getDaysInMonth(new Date(choice.year, choice.month - 1))) choice.day = undefined;
    this.choice.set(choice);
    const date = textOf(choice);
    if (date) this.date.set(date);
  }
}

const numbers = (length: number, value: (index: number) => number) =>
  Array.from({ length }, (_, index) => ({ value: value(index), name: String(value(index)) }));

function choiceOf(text: string | undefined): Choice {
  const date = parseISO(text?.slice(0, 10) ?? '');
  const known = isValid(date) ? date : new Date();
  return { day: known.getDate(), month: known.getMonth() + 1, year: known.getFullYear() };
}

function textOf({ year, month, day }: Choice): string | undefined {
  return year && month && day ? format(new Date(year, month - 1, day), 'yyyy-MM-dd') : undefined;
}
