import { inject, Injectable, InjectionToken } from '@angular/core';
import { type AnalyticsDispatcher, ShopReports } from '../../platform/analytics/analytics_dispatcher';
import { orvaliaWidget } from '../../platform/runtime/orvalia_widget';
import { configurationGlobals, type GlobalConfig } from '../../platform/configuration/global_config';
import { type BaseActionsService } from '../actions/base_actions_service';
import { WIDGET_NAME } from '../window_page';
import { WidgetActionsService } from '../actions/widget_actions_service';

/** Does what content says a tap does. The phone app provides an engine with screens of its own. */
export const ACTIONS_SERVICE = new InjectionToken<BaseActionsService>('ACTIONS_SERVICE', { factory: () => new WidgetActionsService(inject(WIDGET_NAME)) });

export const ANALYTICS_DISPATCHER = new InjectionToken<AnalyticsDispatcher>('ANALYTICS_DISPATCHER', { factory: () => new ShopReports() });

/** The merchant's configuration. In a frame it is a copy of what the page around it has. */
export const CONFIG_MANAGER = new InjectionToken<GlobalConfig>('CONFIG_MANAGER', { factory: () => (configurationGlobals().ovGlobalConfig ??= {}) });

/** The page's colours. One script of the window remembers them, so everybody asks that one. */
@Injectable({ providedIn: 'root' })
export class ColorScheme {
  private readonly utility = orvaliaWidget().utils.color_scheme;
  readonly update = this.utility.update;
  readonly updateFromConfig = this.utility.updateFromConfig;
  readonly getColor = this.utility.getColor;
}
