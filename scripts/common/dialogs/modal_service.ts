import { inject, Injectable, type InputSignalWithTransform, type OutputRef, type Type } from '@angular/core';
import { MatDialog, type MatDialogRef } from '@angular/material/dialog';
import { firstValueFrom } from 'rxjs';
import { Messages } from '../host/messages';
import { ANALYTICS_DISPATCHER } from '../services/page_services';
import { ModalFrame, type ModalFrameData } from './modal_frame';
import { findPartInSight } from './part_in_sight';
import { MODAL_PAGES, type ModalPageName } from './modal_pages';

/** What a component can be given. */
export type InputsOf<Page> = {
  [Name in keyof Page as Page[Name] extends InputSignalWithTransform<infer _Value, infer _Given> ? Name : never]?: Page[Name] extends InputSignalWithTransform<
    infer _Value,
    infer Given
  >
    ? Given
    : never;
};

/** What it answers with through its output `closed`. */
export type AnswerOf<Page> = Page extends { closed: OutputRef<infer Answer> } ? Answer : undefined;

interface ClosingPage {
  closed: OutputRef<unknown>;
}

export interface ModalOptions<Inputs> {
  /** The page's heading. */
  title: string;
  /** The merchant's analytics count it as a view of that name. */
  viewId: string;
  inputs?: Inputs;
  /** Not with false: then the page has to end itself. */
  isDismissable?: boolean;
  /** May open while another page is open, and stands over it. */
  isOnTop?: boolean;
}

/**
 * Pages that slide up over the screen. Any component can be one; what it emits as `closed` closes it and is the answer:
 *
 *     const slot = await this.modals.showModal(ScheduleSelection, { title: 'Choose a time', viewId: 'Payment_Schedule', inputs: { isPickup } });
 *
 * Undefined: the shopper has closed it, or it wasn't opened because another one is open.
 */
@Injectable({ providedIn: 'root' })
export class ModalService {
  private readonly dialog = inject(MatDialog);
  private readonly analytics = inject(ANALYTICS_DISPATCHER);
  private readonly messages = inject(Messages);
  private readonly pages = inject(MODAL_PAGES);
  private readonly open = new Map<MatDialogRef<ModalFrame>, string>();
  private isOpening = false;

  showModal<Page>(page: Type<Page>, options: ModalOptions<InputsOf<Page>>): Promise<AnswerOf<Page> | undefined>;
  showModal(page: ModalPageName, options: ModalOptions<Record<string, unknown>>): Promise<unknown>;
  async showModal(page: Type<unknown> | ModalPageName, options: ModalOptions<Record<string, unknown>>): Promise<unknown> {
    this.analytics.trackView(options.viewId, options.viewId);
    if (this.isOpening || (this.isVisible() && !options.isOnTop)) {
      console.error('Only one modal can be opened!');
      return undefined;
    }
    this.isOpening = true;
    const [component] = await Promise.all([typeof page === 'string' ? this.load(page) : page, findPartInSight()]);
    this.isOpening = false;
    return component && this.show(component, options);
  }

  /** All of them, or the one that was opened under the name. */
  hide(viewId?: string): void {
    for (const [modal, id] of this.open) if (viewId === undefined || id === viewId) modal.close();
  }

  isVisible(): boolean {
    return this.open.size > 0;
  }

  /** For the phone's back button. Answers whether a dialog was in its way, also one that may not be dismissed. */
  goBack(): boolean {
    const top = this.dialog.openDialogs.at(-1);
    if (!top?.disableClose) top?.close();
    return top !== undefined;
  }

  private async load(name: ModalPageName): Promise<Type<unknown> | undefined> {
    try {
      const page = await this.pages[name]?.();
      if (!page) console.error(`No component is named for "${name}", see modal_pages.ts.`);
      return page;
    } catch (reason) {
      console.error(`"${name}" could not be loaded:`, reason);
      this.messages.showError('This could not be opened. Please try again.');
      return undefined;
    }
  }

  private async show(component: Type<unknown>, { title, viewId, inputs, isDismissable = true }: ModalOptions<Record<string, unknown>>): Promise<unknown> {
    const modal: MatDialogRef<ModalFrame> = this.dialog.open<ModalFrame, ModalFrameData>(ModalFrame, {
      data: {
        title,
        isDismissable,
        component,
        inputs,
        onPlaced: page => {
          // Its first answer counts: what it has answered about may be gone when it closes, and it would say so.
          const answering = (page as Partial<ClosingPage>).closed?.subscribe(answer => {
            answering?.unsubscribe();
            modal.close(answer);
          });
        },
      },
      disableClose: !isDismissable,
      panelClass: 'ov-modal-frame',
      width: '560px',
      maxWidth: '100%',
      maxHeight: 'calc(var(--ov-sight-height, 100dvh) - 32px)',
      autoFocus: 'dialog',
      closeOnNavigation: false,
    });
    this.open.set(modal, viewId);
    void firstValueFrom(modal.beforeClosed(), { defaultValue: undefined }).then(() => this.open.delete(modal));
    return firstValueFrom(modal.afterClosed(), { defaultValue: undefined });
  }
}
