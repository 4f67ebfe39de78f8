import { startPageModule } from '../start_page_module';
import { ChatWidgetController } from './chat_widget_controller';

const page = { widgetName: 'Chat', states: { widget: '/widget/:merchant_id/conversation' } };

export const start = (body: HTMLElement) => startPageModule(body, ChatWidgetController, page);
