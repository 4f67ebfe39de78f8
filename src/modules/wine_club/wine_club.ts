import { startPageModule } from '../start_page_module';
import { WineClubWidgetController } from './wine_club_widget_controller';

const page = {
  widgetName: 'WineClub',
  states: { 'widget.wine_clubs': '/widget/:merchant_id/wine_clubs', 'widget.club': '/widget/:merchant_id/wine_club?club_id' },
};

export const start = (body: HTMLElement) => startPageModule(body, WineClubWidgetController, page);
