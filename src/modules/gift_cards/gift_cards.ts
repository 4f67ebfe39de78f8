import { startPageModule } from '../start_page_module';
import { GiftCardsWidgetController } from './gift_cards_widget_controller';

const page = { widgetName: 'GiftCards', states: { widget: '/widget/:merchant_id' } };

export const start = (body: HTMLElement) => startPageModule(body, GiftCardsWidgetController, page);
