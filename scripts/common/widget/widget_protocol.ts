/**
 * The conversation between a widget on a merchant's page and the page in its frame. A call's name on the wire is
 * the widget's name and the call's own: "AgeVerification_innerReady".
 *
 * 1. The widget serves its calls and loads the page into its frame.
 * 2. The page serves its calls, copies the parameters of the API client and calls `innerReady`.
 * 3. The first `innerReady` makes the widget send `setColorScheme`, when the merchant's page has colours, then
 *    `setInitializationParams`, when the widget has parameters, and dispatch "OV_<name>Ready" on its own window.
 * 4. The page tells each change of its address and hands on the actions that it doesn't perform itself.
 *
 * Each end makes a line, and the two interfaces change places:
 *
 *     new WidgetLine<AgeVerificationCalls, WidgetPageCalls>('AgeVerification')     // the widget
 *     new WidgetLine<WidgetPageCalls, AgeVerificationCalls>('AgeVerification')     // the page
 */
import { isMainWindow } from '../../../web_platform/runtime/browser_checks';
import { call, register } from '../../../web_platform/runtime/remote_function';

/** Colours by role, as `convertColorScheme` names them: `ov_yellow` is the main one. */
export type WidgetColors = Record<string, string>;

/** Served by every widget. */
export interface WidgetCalls {
  innerReady(): void;
  performAction(request: { action: string; params?: unknown }): void;
  widgetLocationChanged(report: WidgetLocation): void;
}

/** Served by every page that widgets show. */
export interface WidgetPageCalls {
  setColorScheme(colors: WidgetColors): void;
  /** Plain data; a later call replaces it. */
  setInitializationParams(params: Record<string, unknown>): void;
}

export interface WidgetLocation {
  /** The text fields of the page's `location`; the widget reads `hash`. */
  locationObj: Partial<Record<'href' | 'origin' | 'protocol' | 'host' | 'hostname' | 'port' | 'pathname' | 'search' | 'hash', string>>;
  /** Parameters and name of the route. */
  state?: unknown;
  stateName?: string;
}

export interface AgeVerificationCalls extends WidgetCalls {
  onLegalAge(): void;
  onUnderAge(): void;
}

/** What the page asks: JSON in its address, "#/widget/<web id>?age_params={…}". */
export interface AgeQuestion {
  header: string;
  description: string;
}

type Call = (data: never) => unknown;
type Argument<Calls, Name extends keyof Calls> = Calls[Name] extends Call ? Parameters<Calls[Name]>[0] : never;
type Answer<Calls, Name extends keyof Calls> = Calls[Name] extends Call ? Awaited<ReturnType<Calls[Name]>> : never;

/** One end of the conversation: what it serves and what it calls. */
export class WidgetLine<Served, Called> {
  constructor(readonly widgetName: string) {}

  serve<Name extends keyof Served & string>(name: Name, handler: (data: Argument<Served, Name>) => Answer<Served, Name> | Promise<Answer<Served, Name>>): void {
    register(`${this.widgetName}_${name}`, handler as (data: unknown) => unknown, isMainWindow());
  }

  /** `sameFrame`: widget and page share this window. A call that nobody serves stays unanswered. */
  call<Name extends keyof Called & string>(name: Name, data?: Argument<Called, Name>, sameFrame?: boolean): Promise<Answer<Called, Name>> {
    return call(`${this.widgetName}_${name}`, data, sameFrame) as Promise<Answer<Called, Name>>;
  }
}
