import { startPageModule } from '../start_page_module';
import { ContainersWidgetController } from './containers_widget_controller';

const page = { widgetName: 'Containers', states: { widget: '/widget/:merchant_id/containers/:container_id?query_params' } };

export const start = (body: HTMLElement) => startPageModule(body, ContainersWidgetController, page);
