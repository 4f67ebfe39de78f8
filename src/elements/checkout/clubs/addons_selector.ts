import { CurrencyPipe } from '@angular/common';
import { Component, computed, input } from '@angular/core';
import { sameId } from '../../../platform/records/same_id';
import { clubPeriod, type ClubAddon } from '../../../platform/records/wine_club_model';
import { Choice } from '../choice/choice';
import { CheckoutStepComponent, markup } from '../step';

@Component({
  selector: 'ov-addon-row',
  imports: [CurrencyPipe],
  template: `
    <b data-hook="addon-description">{{ addon().description }}</b>
    @if (shouldPresentAddonPrice()) {
      <span data-hook="addon-price">{{ addon().subtotal_amount | currency }} / {{ period() }}</span>
    }
  `,
  styles: `
    :host {
      display: flex;
      flex-wrap: wrap;
      gap: 4px 16px;
      justify-content: space-between;
    }
  `,
})
export class AddonRowComponent {
  readonly addon = input.required<ClubAddon>();
  readonly cycle = input<string>();

  protected readonly period = computed(() => clubPeriod(this.cycle()));
  protected readonly shouldPresentAddonPrice = computed(() => Number(this.addon().subtotal_amount) > 0);
}

/** What comes with the bottles: one of the club's plans. */
@Component({
  selector: 'ov-addons-selector',
  imports: [AddonRowComponent, Choice],
  template: `
    <p class="ov-prompt">Choose plan:</p>
    <div class="ov-plans">
      @for (addon of addons(); track addon.id) {
        <ov-choice hook="addon-option" [class.addon-option-active]="isSelected(addon)" [isChosen]="isSelected(addon)" (chosen)="addonSelected()(addon)">
          <ov-addon-row [addon]="addon" [cycle]="cycle()" />
        </ov-choice>
      }
    </div>
  `,
  styles: `
    .ov-plans {
      display: grid;
      gap: 8px;
    }
  `,
  styleUrl: './prompt.css',
})
export class AddonsSelectorComponent extends CheckoutStepComponent {
  readonly addons = input.required<readonly ClubAddon[]>();
  readonly cycle = input<string>();
  readonly addonSelected = input.required<(addon: ClubAddon) => void>();

  override readonly isOptional = true;
  override readonly hasValue = computed(() => Boolean(this.checkoutData().addons));
  override readonly title = computed(() => {
    const { addons } = this.checkoutData();
    return addons ? markup`Selected plan: ${addons.map(({ description }) => description).join(',')}` : 'Choose plan';
  });

  protected isSelected({ id }: ClubAddon): boolean {
    return Boolean(this.checkoutData().addons?.some(chosen => sameId(chosen.id, id)));
  }
}
