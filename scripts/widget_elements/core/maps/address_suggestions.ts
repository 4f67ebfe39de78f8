import { Component, output, signal, viewChild } from '@angular/core';
import { MatAutocomplete, MatOption, type MatAutocompleteSelectedEvent } from '@angular/material/autocomplete';

export type Prediction = google.maps.places.PlacePrediction;

/** The list under an address field. */
@Component({
  selector: 'ov-address-suggestions',
  imports: [MatAutocomplete, MatOption],
  template: `
    <mat-autocomplete [displayWith]="toText" (optionSelected)="choose($event)">
      @for (prediction of predictions(); track prediction.placeId) {
        <mat-option [value]="prediction">{{ toText(prediction) }}</mat-option>
      }
      @if (predictions().length) {
        <!-- The service's terms ask for its name where its suggestions stand without a map. -->
        <div class="ov-address-source" role="presentation">Google Maps</div>
      }
    </mat-autocomplete>
  `,
  styles: ':host { display: none } .ov-address-source { padding: 4px 16px 8px; font-size: 12px; text-align: end; opacity: 0.7 }',
})
export class AddressSuggestions {
  readonly predictions = signal<Prediction[]>([]);
  readonly chosen = output<Prediction>();
  readonly autocomplete = viewChild.required(MatAutocomplete);

  protected readonly toText = (value: Prediction | string | null): string => (typeof value === 'string' ? value : (value?.text.text ?? ''));

  protected choose({ option }: MatAutocompleteSelectedEvent): void {
    this.chosen.emit(option.value as Prediction);
  }
}
