import { startPageModule } from '../start_page_module';
import { CustomerProfileWidgetController } from './customer_profile_widget_controller';

export const start = (body: HTMLElement) => startPageModule(body, CustomerProfileWidgetController, { widgetName: 'CustomerProfile' });
