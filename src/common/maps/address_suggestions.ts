import { Component, output, signal, viewChild } from '@angular/core';
import { MatAutocomplete, MatOption } from '@angular/material/autocomplete';
import { type Prediction } from './place_suggestions';

/** The list under an address field. */
@Component({
  selector: 'ov-address-suggestions',
  imports: [MatAutocomplete, MatOption],
  template: `
    <mat-autocomplete [autoActiveFirstOption]="marksFirst()">
      @for (prediction of predictions(); track prediction.placeId) {
        <mat-option [value]="prediction.text.text" (onSelectionChange)="$event.isUserInput && chosen.emit(prediction)">{{ prediction.text.text }}</mat-option>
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
  /** Enter then takes the first suggestion. */
  readonly marksFirst = signal(false);
  readonly chosen = output<Prediction>();
  readonly autocomplete = viewChild.required(MatAutocomplete);
}
