import { getCurrentURL } from '../../platform/runtime/url_utilities';
import { translate_wine_clubs } from '../../platform/runtime/url_translation';
import { type Id } from '../../platform/records/product_records';
import { type WidgetLocation } from '../../common/widget/widget_contracts';
import { mirrorScreens } from './mirror_screens';
import { framedWidget, idOf, takeMerchantId } from './framed_widget';

const WineClubFrame = framedWidget({
  name: 'WineClub',
  page: 'wine_club',
  route(params) {
    const id = takeMerchantId(params);
    return id === undefined ? undefined : `#${translate_wine_clubs(id, getCurrentURL())}`;
  },
  messages: ['showDetails', 'goToCheckout', 'goToLogin', 'goToClub', 'innerHeightChanged', 'openUs', 'closeUs'],
  operations: ['customerChanged', 'opened', 'closed'],
});

/** The wine clubs of a store in a frame. The page's address names the club on show: "?club-id=7". */
export class WineClubWidget extends WineClubFrame {
  private merchantId?: Id;

  constructor(...[element, params = {}, onReady]: ConstructorParameters<typeof WineClubFrame>) {
    const { merchant_id } = params;
    super(element, params, onReady);
    this.merchantId = merchant_id;
  }

  setMerchant(merchant: Id | { id: Id }): void {
    this.merchantId = idOf(merchant);
    this.updateLocationHash(`#/widget/${idOf(merchant)}/wine_clubs`);
  }

  override registerLocationChangeCallbacks(): void {
    if (this.preloadLocationHashValue) super.registerLocationChangeCallbacks();
    else mirrorScreens(this, this.life.signal, writeScreen, () => `#${translate_wine_clubs(this.merchantId ?? '', getCurrentURL())}`);
  }
}

/** False for a screen that the address doesn't name. */
function writeScreen(address: URLSearchParams, { stateName, state }: WidgetLocation): boolean {
  address.delete('club-id');
  const { club_id } = Object(state) as { club_id?: string };
  if (stateName === 'widget.club' && club_id) address.set('club-id', club_id);
  return stateName === 'widget.wine_clubs' || address.has('club-id');
}
