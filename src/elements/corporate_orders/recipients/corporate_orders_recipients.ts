import { NgTemplateOutlet } from '@angular/common';
import { afterNextRender, Component, computed, ElementRef, inject, Injector, input, output, signal, viewChildren } from '@angular/core';
import { MatButton, MatIconButton } from '@angular/material/button';
import { MatDialog } from '@angular/material/dialog';
import { mdiChevronLeft, mdiChevronRight, mdiContentCopy, mdiFileUploadOutline, mdiPlus } from '@mdi/js';
import { openDialog } from '../../../common/dialogs/open_dialog';
import { Icon } from '../../../common/ui/icon/icon';
import { type CorporateOrder } from '../corporate_order';
import { CorporateOrderRecipient } from '../corporate_order_recipient';
import { NavigationButtonsComponent } from '../navigation_buttons';
import { type OrderEditor } from '../order_editor';
import { LineProblems } from './line_problems';
import { RecipientFormComponent } from './recipient_form';
import { UploadRecipientsFileDialogComponent } from './upload_recipients_file_dialog';

/** Rows are forms. Thousands of them at once would stop a phone. */
const PAGE_SIZE = 25;

/** Who gets the order: typed, copied or from a file. */
@Component({
  selector: 'ov-corporate-orders-recipients',
  imports: [Icon, LineProblems, MatButton, MatIconButton, NgTemplateOutlet, NavigationButtonsComponent, RecipientFormComponent],
  templateUrl: './corporate_orders_recipients.html',
  styleUrls: ['../step.css', './corporate_orders_recipients.css'],
})
export class CorporateOrdersRecipientsComponent {
  private readonly dialog = inject(MatDialog);
  private readonly injector = inject(Injector);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly rows = viewChildren(RecipientFormComponent);

  readonly editor = input.required<OrderEditor>();
  readonly corporateOrder = input.required<CorporateOrder>();
  readonly onContinueClicked = output();
  readonly onBackClicked = output();

  protected readonly icons = { mdiChevronLeft, mdiChevronRight, mdiContentCopy, mdiFileUploadOutline, mdiPlus };
  protected readonly recipients = computed(() => this.corporateOrder().getRecipients());

  // ---- Pages of the list

  private readonly wantedPage = signal(0);
  protected readonly lastPage = computed(() => Math.max(0, Math.ceil(this.recipients().length / PAGE_SIZE) - 1));
  protected readonly page = computed(() => Math.min(this.wantedPage(), this.lastPage()));
  protected readonly first = computed(() => this.page() * PAGE_SIZE);
  protected readonly ranges = computed(() =>
    Array.from({ length: this.lastPage() + 1 }, (_, page) => `${page * PAGE_SIZE + 1} to ${Math.min((page + 1) * PAGE_SIZE, this.recipients().length)}`),
  );
  protected readonly shown = computed(() => this.recipients().slice(this.first(), this.first() + PAGE_SIZE));

  constructor() {
    afterNextRender({
      write: () => {
        if (this.recipients().length === 0) this.corporateOrder().setRecipients([new CorporateOrderRecipient()]);
      },
    });
  }

  protected goOn(): void {
    if (this.editor().recipients.confirm()) this.onContinueClicked.emit();
    else this.rows()[0]?.focus();
  }

  protected showPage(page: number): void {
    this.wantedPage.set(page);
    this.afterDrawing(() => this.element.querySelector('.ov-recipients-pages')!.scrollIntoView({ block: 'start' }));
  }

  // ---- Changes of the list

  protected addFirst(recipient = new CorporateOrderRecipient()): void {
    this.corporateOrder().setRecipients([recipient, ...this.recipients()]);
    this.wantedPage.set(0);
    this.afterDrawing(() => this.rows()[0]!.focus());
  }

  protected addLast(recipient = new CorporateOrderRecipient()): void {
    this.corporateOrder().setRecipients([...this.recipients(), recipient]);
    this.wantedPage.set(this.lastPage());
    this.afterDrawing(() => this.rows().at(-1)!.focus());
  }

  protected duplicateFirst(): void {
    this.addFirst(this.recipients()[0]?.duplicate());
  }

  protected duplicateLast(): void {
    this.addLast(this.recipients().at(-1)?.duplicate());
  }

  protected uploadFile(): void {
    const data = { editor: this.editor(), corporateOrder: this.corporateOrder() };
    openDialog(this.dialog, UploadRecipientsFileDialogComponent, {
      data,
      width: '480px',
      maxWidth: 'calc(100vw - 32px)',
      ariaLabelledBy: 'ov-upload-title',
      autoFocus: 'input',
    })
      .afterClosed()
      .subscribe(isUploaded => {
        if (isUploaded) this.wantedPage.set(0);
      });
  }

  private afterDrawing(act: () => void): void {
    afterNextRender({ read: act }, { injector: this.injector });
  }
}
