import { computed, inject, Injectable, linkedSignal } from '@angular/core';
import { mdiGlassCocktail, mdiMapMarker, mdiStorefront } from '@mdi/js';
import { ElementsConfigManager } from '../../../platform/configuration/elements_config_manager';
import { type Business } from '../../../common/merchants/business';
import { BUSINESS_MARKER_SVGS, COLOR_PLACEHOLDER, type MarkerType } from './marker_svgs';

export interface BusinessTypeEntry {
  key: MarkerType;
  label: string;
  /** The path of an `ov-icon`. */
  legendIcon: string;
  /** The icon's colour. */
  class: string;
  /** Addresses of pictures. */
  mapIcon: string;
  clickedMapIcon: string;
}

const TYPES: Omit<BusinessTypeEntry, 'mapIcon' | 'clickedMapIcon'>[] = [
  { key: 'onlineStore', label: 'Online Stores', legendIcon: mdiStorefront, class: 'ov-primary-alt-color' },
  { key: 'localStore', label: 'Local Stores', legendIcon: mdiMapMarker, class: 'default-icon' },
  { key: 'localBar', label: 'Local Bars', legendIcon: mdiGlassCocktail, class: 'default-icon' },
];

const BARS = ['Drinking Places (Alcoholic Beverages)', 'Restaurants and Other Eating Places'];
export const LIQUOR_STORE = 'Beer, Wine, and Liquor Stores';
export const SHOWN_MERCHANT_TYPES = [...BARS, LIQUOR_STORE];

const BLACK = '#000000';

export function businessTypeOf({ merchant_type, is_integrated }: Business): MarkerType | undefined {
  if (merchant_type && BARS.includes(merchant_type)) return 'localBar';
  if (is_integrated) return 'onlineStore';
  return merchant_type === LIQUOR_STORE ? 'localStore' : undefined;
}

/** The kinds of business that the store finders tell apart, with their icons in the merchant's colour. */
@Injectable({ providedIn: 'root' })
export class BusinessIconService {
  private readonly configManager = inject(ElementsConfigManager);

  /** The site's first colour scheme stays: markers don't change under the shopper's eyes. */
  readonly #color = linkedSignal<string | undefined, string | undefined>({
    source: () => this.configManager.colorScheme?.['ov_main_alt'],
    computation: (color, previous) => previous?.value ?? color,
  });
  readonly #types = computed(() =>
    TYPES.map(type => ({ ...type, ...paintMarker(BUSINESS_MARKER_SVGS[type.key], type.key === 'onlineStore' ? (this.#color() ?? BLACK) : BLACK) })),
  );

  getBusinessTypes(): readonly BusinessTypeEntry[] {
    return this.#types();
  }

  getIconUrl(business: Business, kind: 'map' | 'clickedMap' | 'legend' = 'map'): string | undefined {
    const entry = this.getBusinessTypes().find(({ key }) => key === businessTypeOf(business));
    if (!entry) console.warn('[BusinessIconService] no icon for business', business);
    return entry?.[`${kind}Icon`];
  }
}

/** A coloured pin on white, and for the chosen business a white one on colour. */
export function paintMarker(template: string, color: string): Pick<BusinessTypeEntry, 'mapIcon' | 'clickedMapIcon'> {
  const paint = encodeURIComponent(color);
  return {
    mapIcon: template.replaceAll(COLOR_PLACEHOLDER, paint),
    clickedMapIcon: template.replace('white', paint).replace(COLOR_PLACEHOLDER, paint).replace(COLOR_PLACEHOLDER, encodeURIComponent('#fff')),
  };
}
