import { startPageModule } from '../start_page_module';
import { EventsWidgetController } from './events_widget_controller';

const page = {
  widgetName: 'Events',
  states: { 'widget.events': '/widget/:entity_id/events?filter_params&event_type', 'widget.event': '/widget/:entity_id/event/:event_id' },
};

export const start = (body: HTMLElement) => startPageModule(body, EventsWidgetController, page);
