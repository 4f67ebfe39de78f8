/** The app as its server describes it. What has another form than ours is left out, so that the app starts all the same. */
import { type MerchantRecord } from '../../platform/records/merchant_model';
import { type MenuTab } from '../menus/menu_tab';
import { type AgeCheck } from './build_defaults';

type Fields = Readonly<Record<string, unknown>>;

/** One of the stores that the app sells for. */
export interface AppStore {
  readonly id: string;
  readonly merchant: MerchantRecord;
  readonly appId: string;
  readonly colors: Record<string, string>;
  readonly signupMessage?: string;
  /** Names the app to the server's statistics while it shows this store. */
  readonly pingStatId?: string;
  readonly paymentGateway?: string;
  readonly requiresBillingAddress?: boolean;
}

export interface AppConfiguration {
  readonly stores: readonly AppStore[];
  readonly colors: Record<string, string>;
  readonly logo?: string;
  readonly headingFont?: string;
  readonly bodyFont?: string;
  /** Absent where the merchant has not decided. */
  readonly age?: AgeCheck;
  readonly behavior?: Fields;
  readonly sideMenu: readonly MenuTab[];
  readonly bottomMenu: readonly MenuTab[];
  readonly signupMessage?: string;
  readonly hasAppleSignIn: boolean;
  readonly googleTrackerIds: readonly string[];
  readonly facebookPixelIds: readonly string[];
  readonly scripts: readonly string[];
}

/** Undefined for an answer that describes no app. */
export function readAppConfiguration(answer: unknown): AppConfiguration | undefined {
  const raw = record(answer);
  if (!Object.keys(raw).length) return undefined;
  const { side_menu_tabs, bottom_menu_config, ...behavior } = record(raw['behavior_config']);
  const age = record(raw['age_verification']);
  const analytics = record(raw['analytics']);
  return {
    stores: list(raw['app_configs']).map(readStore).filter(isDefined),
    colors: texts(raw['colors']),
    logo: text(record(raw['assets'])['logo_path']),
    headingFont: text(raw['heading_font']),
    bodyFont: text(raw['body_font']),
    age: isSaid(age) ? { enable: age['enable'] === true, header: text(age['header']) ?? '', description: text(age['description']) ?? '' } : undefined,
    behavior: isSaid(behavior) ? behavior : undefined,
    sideMenu: readTabs(side_menu_tabs),
    bottomMenu: readTabs(bottom_menu_config),
    signupMessage: text(raw['signup_message']),
    hasAppleSignIn: raw['apple_sign_in_enabled'] === true,
    googleTrackerIds: list(analytics['google_tracker_ids']).map(text).filter(isDefined),
    facebookPixelIds: list(analytics['facebook_pixel_ids']).map(text).filter(isDefined),
    scripts: list(raw['external_scripts']).map(text).filter(isDefined),
  };
}

function readStore(raw: unknown): AppStore | undefined {
  const { app_id, merchant, colors, signup_message, ping_stat_id, current_payment_gateway_name, require_billing_address } = record(raw);
  const { id } = record(merchant);
  if (!text(id)) return undefined;
  return {
    id: text(id)!,
    merchant: merchant as MerchantRecord,
    appId: text(app_id) ?? '',
    colors: texts(colors),
    signupMessage: text(signup_message),
    pingStatId: text(ping_stat_id),
    paymentGateway: text(current_payment_gateway_name),
    requiresBillingAddress: typeof require_billing_address === 'boolean' ? require_billing_address : undefined,
  };
}

/** A menu has one tab of each name, and the last one counts: tabs are opened by their names. */
function readTabs(raw: unknown): readonly MenuTab[] {
  const tabs = list(raw).map(readTab).filter(isDefined);
  return [...new Map(tabs.map(tab => [tab.name, tab])).values()];
}

function readTab(raw: unknown): MenuTab | undefined {
  const { name, title, icon, show, position, divider, params } = record(raw);
  if (!text(name)) return undefined;
  return {
    name: text(name)!,
    title: text(title) ?? '',
    icon: text(icon),
    show: show === true,
    position: Number(position) || 0,
    divider: divider === true,
    params: record(params),
  };
}

const isDefined = <Value>(value: Value | undefined): value is Value => value !== undefined;

/** A record whose every value is empty or false was never filled in. */
function isSaid(value: unknown): boolean {
  return typeof value === 'object' && value !== null ? Object.values(value).some(isSaid) : !!value;
}

function record(value: unknown): Fields {
  return typeof value === 'object' && value !== null && !Array.isArray(value) ? (value as Fields) : {};
}

function list(value: unknown): readonly unknown[] {
  return Array.isArray(value) ? value : [];
}

function text(value: unknown): string | undefined {
  return typeof value === 'string' || typeof value === 'number' ? String(value) || undefined : undefined;
}

function texts(value: unknown): Record<string, string> {
  return Object.fromEntries(Object.entries(record(value)).filter((entry): entry is [string, string] => typeof entry[1] === 'string'));
}
