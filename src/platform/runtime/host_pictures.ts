import { settings } from '../../../settings';

// Pictures of the widget host, which also merchants' pages and stored orders show.

/** They stand for a wallet in a list of payment methods. */
export const GOOGLE_PAY_MARK = `${settings.widgetHostProduction}/images/google_pay_mark.svg`;
export const APPLE_PAY_MARK = `${settings.widgetHostProduction}/images/apple_pay_mark.svg`;

/** For events and wine clubs that have none. */
export const EVENT_PICTURE = `${settings.widgetHostProduction}/images/default_event_image.svg`;
export const CLUB_PICTURE = `${settings.widgetHostProduction}/images/default_wine_club_image.png`;
