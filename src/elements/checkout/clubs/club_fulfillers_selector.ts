import { Component, computed, input } from '@angular/core';
import { type ClubFulfiller } from '../../../platform/records/wine_club_model';
import { FoldedChoice } from '../choice/folded_choice';
import { CheckoutStepComponent, markup } from '../step';

@Component({
  selector: 'ov-fulfiller-row',
  template: `
    <b data-hook="fulfiller-name">{{ fulfiller().name }}</b>
    <span data-hook="fulfiller-address">{{ fulfiller().address?.full_address }}</span>
  `,
  styles: `
    :host {
      display: grid;
    }
  `,
})
export class FulfillerRowComponent {
  readonly fulfiller = input.required<ClubFulfiller>();
}

/** Which of a club's stores the bottles come from. */
@Component({
  selector: 'ov-club-fulfillers-selector',
  imports: [FoldedChoice, FulfillerRowComponent],
  template: `
    <p class="ov-prompt">Great! Where would you like to get the order from?</p>
    <ov-folded-choice
      currentHook="current-fulfiller-container"
      iconHook="select-fulfiller-icon"
      optionHook="fulfiller-option"
      [options]="fulfillers()"
      [current]="current()"
      (chosen)="fulfillerSelected()($event)"
    >
      <ng-template let-fulfiller><ov-fulfiller-row data-hook="current-fulfiller" [fulfiller]="fulfiller" /></ng-template>
    </ov-folded-choice>
  `,
  styleUrl: './prompt.css',
})
export class ClubFulfillersSelectorComponent extends CheckoutStepComponent {
  readonly fulfillers = input.required<readonly ClubFulfiller[]>();
  readonly fulfillerSelected = input.required<(fulfiller: ClubFulfiller) => void>();

  private readonly chosen = computed(() => this.checkoutData().fulfiller);
  /** The club may have been loaded anew since it was chosen. */
  protected readonly current = computed(() => this.fulfillers().find(({ entity_str }) => entity_str === this.chosen()?.entity_str) ?? this.chosen());

  override readonly hasValue = computed(() => Boolean(this.chosen()));
  override readonly title = computed(() => {
    const fulfiller = this.chosen();
    return fulfiller ? markup`From: ${fulfiller.name}` : 'Select Location';
  });
}
