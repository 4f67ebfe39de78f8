import { TestBed } from '@angular/core/testing';
import { expect, it } from 'vitest';
import { ElementsConfigManager } from '../../../platform/configuration/elements_config_manager';
import { MerchantModel } from '../../../platform/records/merchant_model';
import { provideElementServices } from '../../../common/application/element_services';
import { ConfirmationHeaderComponent } from './confirmation_header';

it("shows a distributor's own message, with our elements in it, beside the way to the order", () => {
  TestBed.configureTestingModule({ providers: [provideElementServices()] });
  Object.defineProperty(TestBed.inject(ElementsConfigManager), 'portfolioMode', { get: () => true });
  const fixture = TestBed.createComponent(ConfirmationHeaderComponent);
  const merchant = Object.defineProperty(new MerchantModel({ id: 201 }), 'checkoutMessage', {
    value: '<p>See you on Friday</p><ov-elements.product product-id="7"></ov-elements.product>',
  });
  fixture.componentRef.setInput('context', 'products');
  fixture.componentRef.setInput('checkoutData', { merchant });
  fixture.detectChanges();
  const element = fixture.nativeElement as HTMLElement;
  expect(element.textContent).toMatch(/Review my order.*See you on Friday/s);
  expect(element.querySelector('[product-id="7"]')).not.toBeNull();
});
