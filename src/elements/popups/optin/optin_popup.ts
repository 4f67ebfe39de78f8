import { Directive, inject, signal } from '@angular/core';
import { MatDialogRef } from '@angular/material/dialog';
import { ElementsConfigManager } from '../../../platform/configuration/elements_config_manager';
import { Attempt } from '../../../common/forms/attempt';
import { ElementsActionsService } from '../../../common/actions/elements_actions_service';
import { type ServerRecord } from '../../../common/api/api_calls';
import { SarvikApiService } from '../../../common/api/sarvik_api_service';
import { postProspectiveCustomer } from '../../stores/store_calls';

/** A dialog that takes one address or number, by which the merchant then sends offers. */
@Directive()
export abstract class OptinPopup {
  private readonly sarvik = inject(SarvikApiService);
  private readonly configManager = inject(ElementsConfigManager);
  protected readonly actions = inject(ElementsActionsService);
  protected readonly dialog = inject<MatDialogRef<unknown, boolean>>(MatDialogRef);

  protected readonly typed = signal('');
  protected readonly attempt = new Attempt();

  protected async register(details: ServerRecord, succeed: () => void): Promise<void> {
    const ask = () => postProspectiveCustomer(this.sarvik, this.configManager.owner, details);
    if (!(await this.attempt.run(ask, succeed))) this.actions.showMessage('Error', this.attempt.errorMsg());
  }
}
