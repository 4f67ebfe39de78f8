import { TestBed } from '@angular/core/testing';
import { expect, it } from 'vitest';
import { ElementsConfigManager } from '../../platform/configuration/elements_config_manager';
import { SarvikApiService } from '../../common/api/sarvik_api_service';
import { provideElementServices } from '../../common/application/element_services';
import { ColorScheme } from '../../common/services/page_services';
import { AppConfigService } from './app_config_service';

it('sells in each store through its own gateway, also for a merchant whose site has no buy buttons', async () => {
  const configuration = {
    behavior_config: { product_item_display_config: { show_product_item_cart: false, show_rating: true } },
    app_configs: [
      { merchant: { id: '7' }, current_payment_gateway_name: 'stripe', require_billing_address: false },
      { merchant: { id: '8', current_payment_gateway_name: 'adyen' } },
    ],
  };
  TestBed.configureTestingModule({
    providers: [
      provideElementServices(),
      { provide: SarvikApiService, useValue: { getJSON: () => Promise.resolve(configuration) } },
      { provide: ColorScheme, useValue: { updateFromConfig: () => undefined } },
    ],
  });
  const [app, elements] = [TestBed.inject(AppConfigService), TestBed.inject(ElementsConfigManager)];
  await app.load();
  app.switchMerchant('7');
  expect(elements.productItemDisplayConfig).toEqual({ showQuantityControl: true, showProductItemCart: true, showRating: true });
  expect(elements.paymentsConfig).toEqual({ paymentGateway: 'stripe', requireBillingAddress: false });
  app.switchMerchant('8');
  expect(elements.paymentsConfig).toEqual({ paymentGateway: 'adyen', requireBillingAddress: true });
});
