import { isMainWindow } from '../../platform/runtime/browser_checks';
import { startPageModule } from '../start_page_module';
import { StatesInMerchantsPage } from './states_in_merchants_page';
import { STORE_FRONT_STATES } from './store_front_states';
import { StoreFrontWidgetController } from './store_front_widget_controller';

const page = { widgetName: 'StoreFront', states: STORE_FRONT_STATES };

/** On the body of its own page, or on an element of the merchant's. */
export const start = (body: HTMLElement) =>
  startPageModule(body, StoreFrontWidgetController, {
    ...page,
    ...(isMainWindow() && body !== document.body && { statesInMerchantsPage: () => new StatesInMerchantsPage() }),
  });
