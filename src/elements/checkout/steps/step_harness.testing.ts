/** For the tests of steps: plays the checkout around one of them. */
import { type Type } from '@angular/core';
import { type ComponentFixture, TestBed } from '@angular/core/testing';
import { MerchantModel, type MerchantRecord } from '../../../platform/records/merchant_model';
import { CustomerModel } from '../../../common/customer/customer_model';
import { OpenForms } from '../../../common/ordering/choose/open_forms';
import { type OrderChoices } from '../../../common/ordering/choose/order_choices';
import { type CheckoutStepComponent } from '../step';

export interface StepHarness<Step> {
  step: Step;
  /** Whether something typed holds the order. */
  holdsOrder(): boolean;
  fixture: ComponentFixture<Step>;
  page: HTMLElement;
  data: OrderChoices;
  /** Merges a change, as a checkout does, and draws the step. */
  change(data: Partial<OrderChoices>): void;
}

export function openStep<Step extends CheckoutStepComponent>(
  component: Type<Step>,
  inputs: (change: (data: Partial<OrderChoices>) => void) => Record<string, unknown>,
  start: OrderChoices = {},
  merchant: MerchantRecord = {},
): StepHarness<Step> {
  TestBed.configureTestingModule({ providers: [OpenForms] });
  const openForms = TestBed.inject(OpenForms);
  const fixture = TestBed.createComponent(component);
  const harness: StepHarness<Step> = {
    step: fixture.componentInstance,
    holdsOrder: () => openForms.areThere(),
    fixture,
    page: fixture.nativeElement as HTMLElement,
    data: start,
    change(data) {
      harness.data = { ...harness.data, ...data };
      const status = { order: undefined, customer: new CustomerModel(), merchant: new MerchantModel(merchant), checkoutData: harness.data, paymentMethods: [] };
      fixture.componentRef.setInput('checkoutStatus', status);
    },
  };
  harness.change({});
  for (const [name, value] of Object.entries(inputs(harness.change))) fixture.componentRef.setInput(name, value);
  fixture.detectChanges();
  return harness;
}

export function write(field: HTMLInputElement | HTMLTextAreaElement, text: string, event = 'input'): void {
  field.value = text;
  field.dispatchEvent(new InputEvent(event, { bubbles: true }));
}
