import { inject, Injectable } from '@angular/core';
import { CustomerManager } from '../../common/customer/customer_manager';
import { MessageService } from '../../common/dialogs/message_service';
import { ModalService } from '../../common/dialogs/modal_service';
import { StorageService } from '../../common/services/storage_service';
import { DETAIL_RULES } from '../../common/customer/detail_rules';
import { EditDetail } from './edit_detail';

/** What the server calls somebody whose social account has told no name. */
const UNNAMED = 'No Name';
const WAS_ASKED = 'asked_for_new_name';
const QUESTION = "Hey! we think we couldn't get your name :( \nWould you like to change it now? \n\nNote that you can always change it from your profile page.";

@Injectable({ providedIn: 'root' })
export class MissingName {
  private readonly customers = inject(CustomerManager);
  private readonly messages = inject(MessageService);
  private readonly modals = inject(ModalService);
  private readonly storage = inject(StorageService);

  /** Asks once in this browser. Resolves when the shopper has answered, or needn't. */
  async askFor(): Promise<void> {
    if (this.customers.customer.name !== UNNAMED || (await this.storage.fetch(WAS_ASKED))) return;
    void this.storage.store(WAS_ASKED, true);
    if (!(await this.messages.confirm(QUESTION))) return;
    await this.modals.showModal(EditDetail, { title: DETAIL_RULES.name.title, viewId: 'Profile_Details', inputs: { name: 'name' } });
  }
}
