import { startPageModule } from '../start_page_module';
import { StoreLocatorWidgetController } from './store_locator_widget_controller';

const page = { widgetName: 'StoreLocator', states: { 'widget.map': '/widget/map?query_params&merchant_ids', widget: '/widget' } };

export const start = (body: HTMLElement) => startPageModule(body, StoreLocatorWidgetController, page);
