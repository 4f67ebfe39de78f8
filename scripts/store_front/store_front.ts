import { startPageModule } from '../start_page_module';
import { StoreFrontWidgetController } from './store_front_widget_controller';

const page = {
  widgetName: 'StoreFront',
  states: {
    'widget.search': '/widget/:merchant_id/search?query_params&query&nav_path&style',
    'widget.containers': '/widget/:merchant_id/containers?nav_path&style',
    'widget.product': '/widget/:merchant_id/product/:product_id?nav_path&option_id&style',
    widget: '/widget/:merchant_id?style',
  },
};

export const start = (body: HTMLElement) => startPageModule(body, StoreFrontWidgetController, page);
