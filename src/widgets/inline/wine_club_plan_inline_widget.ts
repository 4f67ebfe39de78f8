import { isSuccess } from '../../platform/client/api_response';
import { type Id } from '../../platform/records/product_records';
import { platformTakesCalls } from '../../platform/runtime/platform_ready';
import { fetchAPI } from '../../platform/runtime/resource_storage';
import { getCurrentURL, getQueryStringParam } from '../../platform/runtime/url_utilities';
import { failedPlace } from '../../common/loading/failed_place';
import { type ClubRequest } from '../../common/widget/widget_contracts';
import { type InlineParams, inlineWidget } from './inline_widget';

type ClubCallback = (request: ClubRequest) => void;

/** The one wine club that the page's address names. */
export class WineClubPlanInlineWidget extends inlineWidget('WineClubPlanInline', ['goToCheckout', 'showDetails']) {
  declare goToCheckoutCallback?: ClubCallback;
  declare showDetailsCallback?: ClubCallback;

  constructor(
    element: Element,
    private readonly params: InlineParams & { merchantId?: Id; webId?: string } = {},
    onReady?: () => void,
  ) {
    super(element, params, onReady);
    void this.load(params.merchantId);
  }

  private async load(merchantId?: Id): Promise<void> {
    await platformTakesCalls();
    const answer = await fetchAPI<ClubRequest['club'][]>(`wine_clubs/${merchantId}.json`, {});
    if (!isSuccess(answer)) return this.element!.append(failedPlace(() => void this.load(merchantId), 'The clubs could not be loaded.'));
    const clubs = Array.isArray(answer.data) ? answer.data : [];
    const element = this.show('club-container', {});
    const tell = (event: string, callback: () => ClubCallback | undefined) =>
      element.addEventListener(event, ({ detail: club }: CustomEventInit<ClubRequest['club']>) => callback()?.({ club: club!, merchantId }));
    tell('subscribeClub', () => this.goToCheckoutCallback);
    tell('showDetails', () => this.showDetailsCallback);
    const clubId = getQueryStringParam('club-id', getCurrentURL());
    if (clubId) Object.assign(element, { club: clubs.find(({ id }) => String(id) === clubId) ?? clubs[0] });
  }

  getOrigin(): string {
    return `app://wineclub.${this.params.webId}`;
  }
}
