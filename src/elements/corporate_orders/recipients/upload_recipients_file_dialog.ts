import { Component, inject, signal } from '@angular/core';
import { MatIconButton } from '@angular/material/button';
import { MAT_DIALOG_DATA, MatDialogClose, MatDialogContent, MatDialogRef } from '@angular/material/dialog';
import { MatProgressSpinner } from '@angular/material/progress-spinner';
import { mdiClose, mdiFileUploadOutline } from '@mdi/js';
import { settings } from '../../../../settings';
import { beautifyKey } from '../../../common/texts/option_texts';
import { Messages } from '../../../common/host/messages';
import { Icon } from '../../../common/ui/icon/icon';
import { type CorporateOrder } from '../corporate_order';
import { type OrderEditor } from '../order_editor';
import { LineProblems } from './line_problems';
import { COLUMNS, type LineProblem, readRecipientsFile } from './recipients_file';

/** Replaces all recipients by those of a file. Closes with `true` when that has happened. */
@Component({
  selector: 'ov-upload-recipients-file-dialog',
  imports: [Icon, LineProblems, MatDialogClose, MatDialogContent, MatIconButton, MatProgressSpinner],
  templateUrl: './upload_recipients_file_dialog.html',
  styleUrl: './upload_recipients_file_dialog.css',
})
export class UploadRecipientsFileDialogComponent {
  private readonly messages = inject(Messages);
  private readonly data = inject<{ editor: OrderEditor; corporateOrder: CorporateOrder }>(MAT_DIALOG_DATA);
  private readonly dialog = inject<MatDialogRef<UploadRecipientsFileDialogComponent, boolean>>(MatDialogRef);

  protected readonly icons = { mdiClose, mdiFileUploadOutline };
  protected readonly columns = COLUMNS.map(beautifyKey).join(' | ');
  protected readonly sampleFile = `${settings.widgetHostProduction}/files/recipients.csv`;
  protected readonly isLoading = signal(false);
  /** How many recipients are on their way. */
  protected readonly count = signal(0);
  protected readonly problems = signal<LineProblem[]>([]);

  protected async upload(chooser: HTMLInputElement): Promise<void> {
    const file = chooser.files?.[0];
    if (!file || this.isLoading()) return;
    this.setLoading(true);
    this.count.set(0);
    this.problems.set([]);
    try {
      const content = await readRecipientsFile(await file.text());
      this.count.set(content.recipients.length);
      this.problems.set(content.problems);
      // All recipients so far would go, and nobody come in their place.
      if (!content.isUsable) throw new Error('The file holds no recipients that could be read.');
      if (!(await this.data.editor.recipients.upload(this.data.corporateOrder, content))) return;
      // The page behind shows them from now on, and the dialog takes a moment to go.
      this.problems.set([]);
      this.dialog.close(true);
    } catch (reason) {
      console.warn(reason);
      this.messages.showError('Error uploading recipients');
    } finally {
      this.setLoading(false);
      // The same file can be chosen again.
      chooser.value = '';
    }
  }

  /** The answer replaces all recipients, so nobody goes on typing behind the dialog. */
  private setLoading(isLoading: boolean): void {
    this.isLoading.set(isLoading);
    this.dialog.disableClose = isLoading;
  }
}
