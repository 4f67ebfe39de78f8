import { type EnvironmentProviders, InjectionToken, type Provider } from '@angular/core';
import { type PageStates } from './widget/page_states';
import { windowState } from '../platform/window/window_store';

export interface WindowPage {
  /** Begins the names of the calls between a page and its widget, see widget_contracts.ts. */
  widgetName: string;
  /** The page's screens: name -> address behind the "#", for example `{ 'widget.search': '/widget/:merchant_id/search?query_params' }`. */
  states?: Readonly<Record<string, string>>;
  /** Keeps the screens of a page that stands in the merchant's own window, where "#" and fonts are the merchant's. */
  statesInMerchantsPage?: () => PageStates;
  /** What this page's screens and elements are given in place of what a merchant's site gives them, such as its `Host`. */
  providers?: (Provider | EnvironmentProviders)[];
}

/** Which page of the widget host this window shows. Elements on a merchant's own page act as the store front. */
export const windowPage = windowState<WindowPage>('page', () => ({ widgetName: 'StoreFront' }));

export const WIDGET_NAME = new InjectionToken<string>('WIDGET_NAME', { factory: () => windowPage().widgetName });
export const PAGE_STATES = new InjectionToken<Readonly<Record<string, string>>>('PAGE_STATES', { factory: () => windowPage().states ?? {} });
