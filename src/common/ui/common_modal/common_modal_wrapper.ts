import { Component, DestroyRef, effect, inject, input, output, untracked } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { MatDialog } from '@angular/material/dialog';
import { fromJson } from '../from_json';
import { Themed } from '../theme/themed';
import { type CommonModalData } from './common_modal';
import { openCommonModal } from './open_common_modal';

/** Opens the dialog once, as soon as it knows what to say. Shows nothing itself. */
@Component({ selector: 'ov-common-modal-wrapper', template: '', hostDirectives: [Themed] })
export class CommonModalWrapperComponent {
  private readonly dialog = inject(MatDialog);
  private readonly destroyRef = inject(DestroyRef);

  readonly data = input(undefined, { transform: fromJson<CommonModalData> });
  readonly modalClosed = output<boolean | undefined>();

  constructor() {
    const opening = effect(() => {
      const data = this.data();
      if (!data) return;
      opening.destroy();
      untracked(() => this.#open(data));
    });
  }

  #open(data: CommonModalData): void {
    const modal = openCommonModal(this.dialog, data);
    modal
      .afterClosed()
      .pipe(takeUntilDestroyed(this.destroyRef))
      .subscribe(result => this.modalClosed.emit(result));
    this.destroyRef.onDestroy(() => modal.close());
  }
}
