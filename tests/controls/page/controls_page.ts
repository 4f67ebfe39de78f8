import { Component, inject, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { MatButton } from '@angular/material/button';
import { MatTab, MatTabGroup } from '@angular/material/tabs';
import { mdiMessageOutline } from '@mdi/js';
import { AuthorizationFooter } from '../../../src/app/checkout/authorization_footer';
import { CartFooter } from '../../../src/app/checkout/cart_footer';
import { ShoppingFrom } from '../../../src/app/checkout/shopping_from';
import { MessageService } from '../../../src/common/dialogs/message_service';
import { ModalService } from '../../../src/common/dialogs/modal_service';
import { PopupService } from '../../../src/common/dialogs/popup_service';
import { FORM_MESSAGES } from '../../../src/common/forms/form_messages';
import { InputBirthday } from '../../../src/common/forms/input_birthday';
import { MerchantHours } from '../../../src/common/hours/merchant_hours';
import { LoadMore } from '../../../src/common/lists/load_more';
import { PagedList } from '../../../src/common/lists/paged_list';
import { SpinnerService } from '../../../src/common/services/spinner_service';
import { PlaceholderPage } from '../../../src/common/ui/placeholder_page';
import { Themed } from '../../../src/common/ui/theme/themed';
import { reportHeight } from '../../../src/common/widget/report_height';
import { WidgetHeader } from '../../../src/common/widget/widget_header';
import { ReviewStarsComponent } from '../../../src/elements/product/reviews/review_stars';
import { EditName } from './edit_name';

const STORE = {
  id: 101,
  name: 'Hearth & Vine',
  address: { full_address: '215 W 84th St, New York, NY 10024' },
  delivery: true,
  business_hours: {
    mon: { opening: '09:00', closing: '21:00' },
    tue: { opening: '09:00', closing: '21:00' },
    sun: { opening: '12:00', closing: '17:00', original_hours: { opening: '10:00', closing: '20:00' }, message: 'Inventory' },
  },
  delivery_hours: { mon: { opening: '11:00', closing: '19:00' }, tue: { opening: null, closing: null } },
};

/** Every control of framed pages and the phone app. */
@Component({
  selector: 'ov-controls-page',
  imports: [
    AuthorizationFooter,
    CartFooter,
    FORM_MESSAGES,
    FormsModule,
    InputBirthday,
    LoadMore,
    MatButton,
    MatTab,
    MatTabGroup,
    MerchantHours,
    PlaceholderPage,
    ReviewStarsComponent,
    ShoppingFrom,
    WidgetHeader,
  ],
  hostDirectives: [Themed],
  templateUrl: './controls_page.html',
  styleUrls: ['../../../src/common/forms/form.css', './controls_page.css'],
})
export class ControlsPage {
  protected readonly messages = inject(MessageService);
  private readonly modals = inject(ModalService);
  private readonly popups = inject(PopupService);
  protected readonly spinner = inject(SpinnerService);

  protected readonly store = STORE;
  protected readonly icon = mdiMessageOutline;
  protected readonly answer = signal('');
  protected readonly birthday = signal<string | undefined>('2000-02-29');
  protected readonly numbers = new PagedList(20, async (skip, limit) => ({ items: Array.from({ length: limit }, (_, index) => skip + index + 1), total: 60 }));

  constructor() {
    reportHeight();
  }

  protected async ask(): Promise<void> {
    this.answer.set(String(await this.messages.confirm('Delete this address?', { title: 'Address' })));
  }

  protected async editName(lines: string[] = []): Promise<void> {
    this.answer.set(String(await this.modals.showModal(EditName, { title: 'Your name', viewId: 'Edit_Name', inputs: { name: 'Ada', lines } })));
  }

  protected readonly manyLines = Array.from({ length: 40 }, (_, line) => `Line ${line + 1}`);

  protected notify(): void {
    const notification = {
      title: 'New in the cellar',
      body: 'Forty growers from the Loire have arrived.',
      disclaimer: 'While stocks last.',
      image_url: 'images/default_event_image.svg',
      actions: [{ title: 'See them', callback: 'push.openCategory', params: { id: 7 } }],
    };
    void this.popups.showNotification(notification, (action, params) => this.answer.set(`${action} ${JSON.stringify(params)}`));
  }
}
