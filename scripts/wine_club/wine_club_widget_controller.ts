import { Component, computed, inject, signal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { type MerchantRecord } from '../../web_platform/records/merchant_model';
import { type Id } from '../../web_platform/records/product_records';
import { sameId } from '../../web_platform/records/same_id';
import { LoadFailed } from '../common/loading/load_failed';
import { loaded } from '../common/loading/loaded';
import { BaseWidgetController } from '../common/widget/base_widget_controller';
import { PageStates } from '../common/widget/page_states';
import { reportHeight } from '../common/widget/report_height';
import { WidgetHeader } from '../common/widget/widget_header';
import { wineClubs } from '../../web_platform/client/calls/wine_club_calls';
import { ClubContainerComponent } from '../widget_elements/clubs/page/club_container';
import { WineClubsComponent } from '../widget_elements/clubs/page/wine_clubs';
import { type WineClubRecord } from '../../web_platform/records/wine_club_model';
import { SarvikApiService } from '../common/api/sarvik_api_service';
import { merchants } from '../common/merchants/merchant_calls';
import { ContentLoadingPlaceholderComponent } from '../common/ui/content_loading_placeholder';
import { Themed } from '../common/ui/theme/themed';

/** The clubs of a store, and one of them. What costs money or belongs to a customer, the merchant's page does. */
@Component({
  selector: 'ov-wine-club-page',
  imports: [ClubContainerComponent, ContentLoadingPlaceholderComponent, LoadFailed, MatButton, WidgetHeader, WineClubsComponent],
  hostDirectives: [Themed],
  templateUrl: './wine_club_widget_controller.html',
  styles: `
    :host {
      display: block;
    }
    .ov-club-page {
      padding: 4px;
    }
    .ov-no-club {
      display: grid;
      gap: 16px;
      justify-items: center;
      margin: 0;
      padding: 48px 16px;
    }
  `,
})
export class WineClubWidgetController {
  private readonly widget = inject<BaseWidgetController<'WineClub'>>(BaseWidgetController);
  private readonly states = inject(PageStates);
  private readonly api = inject(SarvikApiService);

  private readonly merchantId = computed(() => this.states.current()?.params['merchant_id']);
  protected readonly details = loaded({
    for: () => this.merchantId(),
    ask: async id => (await merchants(this.api).getMerchant(id)).merchant,
  });
  protected readonly merchant = computed(() => this.details.value() as (MerchantRecord & { display_name?: string }) | undefined);
  protected readonly hasHeader = computed(() => !!this.widget.getWidgetParam('show_header'));

  /** Known from the list, so that it shows at once. */
  private readonly chosen = signal<WineClubRecord | undefined>(undefined);
  protected readonly clubId = computed(() => (this.states.current()?.name === 'widget.club' ? this.states.current()!.params['club_id'] : undefined));
  protected readonly clubs = loaded({
    for: () => (this.clubId() && !sameId(this.chosen()?.id, this.clubId()) ? this.merchantId() : undefined),
    ask: id => wineClubs(this.api).getWineClubs(id),
  });
  protected readonly club = computed(() => [this.chosen(), ...(this.clubs.value() ?? [])].find(club => sameId(club?.id, this.clubId())));
  protected readonly isLoading = computed(() => (this.clubId() ? this.clubs : this.details).state() === 'loading');

  constructor() {
    // The list asks for them as soon as the store is known, and finds the answer on its way.
    if (this.merchantId()) this.api.askEarly(api => wineClubs(api).getWineClubs(this.merchantId()));
    reportHeight();
    void this.widget.notifyReady();
  }

  protected readonly goToClub = (club: WineClubRecord) => {
    if (this.widget.getWidgetParam('should_link_to_plan_page')) return void this.widget.makeCall('goToClub', this.request(club));
    this.chosen.set(club);
    this.states.goTo(`/widget/${this.merchantId()}/wine_club?club_id=${club.id}`);
  };

  protected readonly goToCheckout = (club: { id?: Id }) => void this.widget.makeCall('goToCheckout', this.request(club));

  protected showDetails(club: WineClubRecord): void {
    void this.widget.makeCall('showDetails', this.request(club));
  }

  protected goBack(): void {
    this.states.goTo(`/widget/${this.merchantId()}/wine_clubs`);
  }

  protected close(): void {
    void this.widget.makeCall('closeUs');
  }

  /** Only what the page around needs: the whole record would travel with each message. */
  private request({ id }: { id?: Id }) {
    return { club: { id: id! }, merchantId: this.merchant()?.id ?? this.merchantId() };
  }
}
