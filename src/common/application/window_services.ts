import { AnalyticsManager } from '../../platform/analytics/analytics_manager';
import { onceInWindow } from '../../platform/window/window_store';
import { SarvikApiService } from '../api/sarvik_api_service';
import { ElementsConfigManager } from '../../platform/configuration/elements_config_manager';
import { CustomerApi } from '../customer/customer_api';
import { CustomerManager } from '../customer/customer_manager';

/**
 * The services that exist once per window, plain classes that need no framework. The registration script makes
 * them while the page loads; components are given the same objects by injection.
 */
export const configManager = () => onceInWindow('configManager', () => new ElementsConfigManager());
export const sarvikApi = () => onceInWindow('sarvikApi', () => new SarvikApiService(configManager()));
export const analyticsManager = () => onceInWindow('analyticsManager', () => new AnalyticsManager());
export const customerManager = () => onceInWindow('customerManager', () => new CustomerManager(new CustomerApi(sarvikApi()), configManager()));
