import { inject, Injectable, type Provider } from '@angular/core';
import { jsonForm } from '../../platform/records/json_form';
import { type ActionName } from '../actions/action_table';
import { MessageService } from '../dialogs/message_service';
import { ACTIONS_SERVICE } from '../services/page_services';
import { Host, type Destination } from './host';
import { Messages } from './messages';

type Ways = { [To in Destination['to']]?: (destination: Extract<Destination, { to: To }>) => void };

/**
 * A page in a frame. Its own address means nothing to a shopper, so nothing here is a link. Products, searches and events
 * leave as actions, which the page performs or its widget does. Any other way depends on the widget, and the page's main
 * component shows it:
 *
 *     inject(FrameHost).lead({ login: () => void this.widget.makeCall('goToLogin') });
 */
@Injectable({ providedIn: 'root' })
export class FrameHost extends Host {
  private readonly actions = inject(ACTIONS_SERVICE);
  private readonly ways: Ways = {};

  lead(ways: Ways): void {
    Object.assign(this.ways, ways);
  }

  href(): undefined {
    return undefined;
  }

  go(destination: Destination): void {
    const lead = this.ways[destination.to] as ((destination: Destination) => void) | undefined;
    if (lead) return lead(destination);
    const [action, params] = actionFor(destination);
    if (action) void this.actions.performAction(action, params);
    else console.error(`This page leads nobody to "${destination.to}".`);
  }
}

function actionFor(destination: Destination): [ActionName?, Record<string, unknown>?] {
  switch (destination.to) {
    case 'product':
      return ['openProduct', { ...jsonForm(destination.product) }];
    case 'search': {
      const { request = {} } = destination;
      return [request.text ? 'openProductSearch' : request.basic_category ? 'openBasicCategory' : 'openProducts', { ...request }];
    }
    case 'list':
      return ['openProductsQuery', { query_params: { list_name: destination.name } }];
    case 'event':
      return ['openEvent', { event_id: destination.eventId }];
    default:
      return [];
  }
}

/** For `WindowPage.providers`; `startPageModule` adds it to every page that stands in a frame. */
export const FRAME_PROVIDERS: Provider[] = [
  { provide: Host, useExisting: FrameHost },
  { provide: Messages, useExisting: MessageService },
];
