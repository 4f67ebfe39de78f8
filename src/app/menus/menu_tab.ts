import {
  mdiAccount,
  mdiBell,
  mdiCalendar,
  mdiCamera,
  mdiCart,
  mdiChat,
  mdiCircleSmall,
  mdiCog,
  mdiGift,
  mdiGlassCocktail,
  mdiGlassWine,
  mdiHeart,
  mdiHistory,
  mdiHome,
  mdiInformation,
  mdiShareVariant,
  mdiShuffle,
  mdiStar,
  mdiStorefront,
  mdiViewGrid,
} from '@mdi/js';

/** An entry of the app's menus, as the merchant's configuration has it. */
export interface MenuTab {
  /** Where it leads: a screen's name, or what `TabMenu` does itself. */
  name: string;
  title: string;
  /** Style classes, of which one names the glyph. */
  icon?: string;
  show: boolean;
  position: number;
  /** A line follows. */
  divider?: boolean;
  params?: Readonly<Record<string, unknown>>;
}

const GLYPHS: Readonly<Record<string, string>> = {
  account: mdiAccount,
  bell: mdiBell,
  calendar: mdiCalendar,
  camera: mdiCamera,
  cart: mdiCart,
  chat: mdiChat,
  cocktail: mdiGlassCocktail,
  cog: mdiCog,
  gift: mdiGift,
  grid: mdiViewGrid,
  heart: mdiHeart,
  history: mdiHistory,
  home: mdiHome,
  information: mdiInformation,
  share: mdiShareVariant,
  shuffle: mdiShuffle,
  star: mdiStar,
  store: mdiStorefront,
  wine: mdiGlassWine,
};

const GLYPHS_BY_NAME: Readonly<Record<string, string>> = {
  about: 'information',
  allStores: 'shuffle',
  camera: 'camera',
  chat: 'chat',
  checkout: 'cart',
  container: 'grid',
  core: 'home',
  events: 'calendar',
  favorites: 'heart',
  giftCard: 'gift',
  messages: 'bell',
  orderHistory: 'history',
  profile: 'account',
  rateUs: 'star',
  recipes: 'cocktail',
  settings: 'cog',
  share: 'share',
  store: 'store',
  wineClub: 'wine',
};

/** The glyph that the tab's classes name, else the one that suits where it leads. */
export function glyphOf({ name, icon = '' }: MenuTab): string {
  const named = icon.split(/\s+/).find(word => Object.hasOwn(GLYPHS, word));
  return GLYPHS[named ?? (Object.hasOwn(GLYPHS_BY_NAME, name) ? GLYPHS_BY_NAME[name]! : '')] ?? mdiCircleSmall;
}
