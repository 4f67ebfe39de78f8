import { isMainWindow } from '../../platform/runtime/browser_checks';
import { orvaliaWidget } from '../../platform/runtime/orvalia_widget';
import { pageEnd, type WidgetName } from '../widget/widget_contracts';
import { type ActionName } from '../action_names';
import { BaseActionsService, type ActionImplementation } from './base_actions_service';

/** The actions of a widget page: what the page has not registered is left to the widget on the merchant's page. */
export class WidgetActionsService extends BaseActionsService {
  constructor(private readonly widgetName?: string) {
    super();
    // Custom elements on this page leave their actions to the same widget.
    orvaliaWidget().__currentWidgetName = widgetName;
    for (const { name } of this.getAllActions()) this[name] ??= this.forwarder(name);
  }

  private forwarder(action: ActionName): ActionImplementation {
    return (params, widgetName = this.widgetName, isForwarded) => {
      if (isForwarded) console.warn(`Nobody performs the action ${action}.`);
      else void pageEnd(widgetName as WidgetName).call('performAction', { action, params }, isMainWindow());
    };
  }
}
