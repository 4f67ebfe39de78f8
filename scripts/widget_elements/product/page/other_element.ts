import { NgComponentOutlet } from '@angular/common';
import { Component, input, resource } from '@angular/core';
import { type ElementKey } from '../../element_interfaces';
import { ELEMENTS } from '../../elements';

/** A piece of another feature, which brings its code when it is shown. Nothing, until there is such an element. */
@Component({
  selector: 'ov-other-element',
  imports: [NgComponentOutlet],
  template: `
    @if (component.value(); as component) {
      <ng-container *ngComponentOutlet="component; inputs: inputs()" />
    }
  `,
})
export class OtherElement {
  readonly key = input.required<ElementKey>();
  readonly inputs = input<Record<string, unknown>>({});
  protected readonly component = resource({ params: () => this.key(), loader: async ({ params }) => ELEMENTS[params]?.() });
}
