import { Directive, inject, input, inputBinding, isSignal, ViewContainerRef, type OnInit } from '@angular/core';
import { type CheckoutStatus } from '../checkout_data';
import { type CheckoutStep } from '../step';

/** Creates a step's component and keeps its inputs connected. */
@Directive({ selector: '[ovCheckoutSteps]' })
export class CheckoutStepsDirective implements OnInit {
  private readonly place = inject(ViewContainerRef);

  readonly step = input.required<CheckoutStep>({ alias: 'ovCheckoutSteps' });
  readonly checkoutStatus = input.required<CheckoutStatus>();

  ngOnInit(): void {
    const { component, params, instance } = this.step();
    const bindings = Object.entries(params).map(([name, value]) => inputBinding(name, () => (isSignal(value) ? value() : value)));
    const created = this.place.createComponent(component, { bindings: [inputBinding('checkoutStatus', this.checkoutStatus), ...bindings] });
    instance.set(created.instance);
    created.onDestroy(() => instance.update(current => (current === created.instance ? undefined : current)));
  }
}
