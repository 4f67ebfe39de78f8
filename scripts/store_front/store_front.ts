import { startPageModule } from '../start_page_module';
import { STORE_FRONT_STATES } from './store_front_states';
import { StoreFrontWidgetController } from './store_front_widget_controller';

const page = { widgetName: 'StoreFront', states: STORE_FRONT_STATES };

export const start = (body: HTMLElement) => startPageModule(body, StoreFrontWidgetController, page);
