import { Component, computed, inject, signal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { ElementsConfigManager } from '../../platform/configuration/elements_config_manager';
import { type Id } from '../../platform/records/product_records';
import { sameId } from '../../platform/records/same_id';
import { SignedInUser } from '../../common/customer/signed_in_user';
import { LoadFailed } from '../../common/loading/load_failed';
import { loaded } from '../../common/loading/loaded';
import { BaseWidgetController } from '../../common/widget/base_widget_controller';
import { PageStates } from '../../common/widget/page_states';
import { reportHeight } from '../../common/widget/report_height';
import { WidgetHeader } from '../../common/widget/widget_header';
import { wineClubs } from '../../platform/client/calls/wine_club_calls';
import { ClubContainerComponent } from '../../elements/clubs/page/club_container';
import { findClub } from '../../common/clubs/find_club';
import { WineClubsComponent } from '../../elements/clubs/page/wine_clubs';
import { type WineClubRecord } from '../../platform/records/wine_club_model';
import { SarvikApiService } from '../../common/api/sarvik_api_service';
import { merchants } from '../../platform/client/calls/merchant_calls';
import { ContentLoadingPlaceholderComponent } from '../../common/ui/content_loading_placeholder';
import { Themed } from '../../common/ui/theme/themed';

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
    .ov-in-panel {
      padding: 12px 16px 16px;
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
  private readonly config = inject(ElementsConfigManager);

  private readonly merchantId = computed(() => this.states.current()?.params['merchant_id']);
  protected readonly details = loaded({
    for: () => this.merchantId(),
    ask: async id => (await merchants(this.api).getMerchant(id)).merchant,
  });
  /** Another record for whoever may have joined a club meanwhile, so that the list is loaded anew. */
  protected readonly merchant = computed(() => {
    this.visit();
    const merchant = this.details.value();
    return merchant && { ...merchant };
  });
  protected readonly hasHeader = computed(() => !!this.widget.getWidgetParam('show_header'));

  private readonly user = inject(SignedInUser);
  /** The shopper comes back from a checkout that stands elsewhere on the page. */
  private readonly visit = signal(0);
  private readonly visitor = computed(() => `${this.user.id()} ${this.visit()}`);
  /** Known from the list, so that it shows at once. It tells whether that visitor was a member. */
  private readonly chosen = signal<{ club: WineClubRecord; visitor: string } | undefined>(undefined);
  protected readonly clubId = computed(() => (this.states.current()?.name === 'widget.club' ? this.states.current()!.params['club_id'] : undefined));
  protected readonly found = loaded({
    for: () => {
      const [chosen, visitor] = [this.chosen(), this.visitor()];
      const isKnown = sameId(chosen?.club.id, this.clubId()) && chosen?.visitor === visitor;
      return this.clubId() && !isKnown && this.merchantId() ? { merchantId: this.merchantId()!, clubId: this.clubId()!, visitor } : undefined;
    },
    ask: ({ merchantId, clubId }) => findClub(this.api, this.config, merchantId, clubId),
    keepsEarlier: true,
  });
  protected readonly club = computed(() => [this.found.value()?.club, this.chosen()?.club].find(club => sameId(club?.id, this.clubId())));
  protected readonly isLoading = computed(() => (this.clubId() ? this.found : this.details).state() === 'loading');

  constructor() {
    // The list asks for them as soon as the store is known, and finds the answer on its way.
    const ownerId = this.config.mainMerchantId ?? this.merchantId();
    if (ownerId) this.api.askEarly(api => wineClubs(api).getWineClubs(ownerId));
    this.widget.registerCall('opened', () => this.visit.update(count => count + 1));
    reportHeight();
    void this.widget.notifyReady();
  }

  protected readonly goToClub = (club: WineClubRecord) => {
    if (this.widget.getWidgetParam('should_link_to_plan_page')) return void this.widget.makeCall('goToClub', this.request(club));
    this.chosen.set({ club, visitor: this.visitor() });
    this.states.goTo(`/widget/${this.merchantId()}/wine_club?club_id=${club.id}`, 'on');
  };

  protected readonly goToCheckout = (club: { id?: Id }) => void this.widget.makeCall('goToCheckout', this.request(club));

  protected showDetails(club: WineClubRecord): void {
    if (this.user.id() === undefined) return void this.widget.makeCall('goToLogin');
    void this.widget.makeCall('showDetails', this.request(club));
  }

  protected goBack(): void {
    this.states.goTo(`/widget/${this.merchantId()}/wine_clubs`, 'back');
  }

  protected close(): void {
    void this.widget.makeCall('closeUs');
  }

  private request(club: { id?: Id }) {
    return { club: { ...club, id: club.id! }, merchantId: this.merchant()?.id ?? this.merchantId() };
  }
}
