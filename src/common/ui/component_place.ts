import { Directive, inject, type Injector, input, inputBinding, isSignal, type OnInit, type Type, ViewContainerRef } from '@angular/core';

export interface PlacedComponent {
  readonly component: Type<unknown>;
  readonly injector?: Injector;
  /** The component follows a signal; any other value it is given once. */
  readonly inputs?: Readonly<Record<string, unknown>>;
  readonly onPlaced?: (instance: unknown) => void;
}

/**
 * `<ng-container [ovPlace]="{ component }" />` draws a component that is known only when the page runs, once. Angular's own
 * outlet for that would bring a kilobyte that nobody else needs into every merchant's page.
 */
@Directive({ selector: '[ovPlace]' })
export class ComponentPlace implements OnInit {
  readonly ovPlace = input.required<PlacedComponent>();
  private readonly place = inject(ViewContainerRef);

  ngOnInit(): void {
    const { component, injector, inputs = {}, onPlaced } = this.ovPlace();
    const bindings = Object.entries(inputs).map(([name, value]) => inputBinding(name, isSignal(value) ? value : () => value));
    const placed = this.place.createComponent(component, { injector, bindings });
    onPlaced?.(placed.instance);
  }
}
