import { startPageModule } from '../start_page_module';
import { NotificationsWidgetController } from './notifications_widget_controller';

const page = { widgetName: 'Notifications', states: { 'widget.notifications': '/widget/:merchant_id/notifications', widget: '/widget/:merchant_id' } };

export const start = (body: HTMLElement) => startPageModule(body, NotificationsWidgetController, page);
