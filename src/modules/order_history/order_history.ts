import { startPageModule } from '../start_page_module';
import { OrderHistoryWidgetController } from './order_history_widget_controller';

const page = { widgetName: 'OrderHistory', states: { 'widget.order': '/widget/:merchant_id/order/:order_id', widget: '/widget/:merchant_id' } };

export const start = (body: HTMLElement) => startPageModule(body, OrderHistoryWidgetController, page);
