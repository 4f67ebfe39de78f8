import { Directive, inject, output } from '@angular/core';
import { ElementsActionsService } from '../../core/actions/elements_actions_service';

/**
 * A row of a list that the server keeps. The list dims itself from `disable` to `enable`, and takes over the list that
 * comes back with `onComplete`.
 */
@Directive()
export abstract class RowOperation<Answer> {
  private readonly actions = inject(ElementsActionsService);

  // the names that the lists know
  readonly onComplete = output<Answer>();
  readonly disable = output();
  readonly enable = output();

  protected async run(request: PromiseLike<Answer>): Promise<void> {
    this.disable.emit();
    try {
      this.onComplete.emit(await request);
    } catch (reason) {
      this.actions.showMessage('Error', reason);
    }
    this.enable.emit();
  }
}
