import { inject, makeEnvironmentProviders, type EnvironmentProviders } from '@angular/core';
import { AnalyticsManager } from '../../platform/analytics/analytics_manager';
import { SarvikApiService } from '../api/sarvik_api_service';
import { ElementsConfigManager } from '../../platform/configuration/elements_config_manager';
import { CustomerApi } from '../customer/customer_api';
import { CustomerManager } from '../customer/customer_manager';
import { Session } from '../customer/session';
import { Host, siteHost } from '../host/host';
import { followed } from '../followed';
import { followsOuterPage } from './publish_managers';
import { analyticsManager, configManager, customerManager, sarvikApi } from './window_services';

/** Gives components the services of the plain layer: the same objects that the page's scripts use. */
export function provideElementServices(): EnvironmentProviders {
  return makeEnvironmentProviders([
    { provide: ElementsConfigManager, useFactory: () => followed(configManager(), configManager().revision, customerManager().revision) },
    { provide: SarvikApiService, useFactory: sarvikApi },
    { provide: CustomerApi, useFactory: () => new CustomerApi(inject(SarvikApiService)) },
    { provide: CustomerManager, useFactory: () => followed(windowCustomer(), customerManager().revision) },
    { provide: Session, useFactory: () => customerManager().session },
    { provide: AnalyticsManager, useFactory: analyticsManager },
    // Named here, its code comes with the application. A line of text with one link then needs no file that it shares with products.
    { provide: Host, useFactory: siteHost },
  ]);
}

/** Elements ask one place who is signed in. In a widget's frame it is told by the page around. */
function windowCustomer(): CustomerManager {
  const customers = customerManager();
  if (followsOuterPage()) customers.follow();
  return customers;
}
