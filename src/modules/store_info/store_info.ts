import { startPageModule } from '../start_page_module';
import { StoreInfoWidgetController } from './store_info_widget_controller';

const page = { widgetName: 'StoreInfo', states: { 'widget.info': '/widget/:merchant_id', widget: '/widget' } };

export const start = (body: HTMLElement) => startPageModule(body, StoreInfoWidgetController, page);
