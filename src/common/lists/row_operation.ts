import { afterNextRender, DestroyRef, Directive, ElementRef, EnvironmentInjector, inject, output } from '@angular/core';
import { Messages } from '../host/messages';

/**
 * A row of a list that the server keeps. The list dims itself from `disable` to `enable`, and takes over the list that
 * comes back with `onComplete`.
 */
@Directive()
export abstract class RowOperation<Answer> {
  private readonly messages = inject(Messages);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly injector = inject(EnvironmentInjector);
  private readonly destroyRef = inject(DestroyRef);

  readonly onComplete = output<Answer>();
  readonly disable = output();
  readonly enable = output();

  protected async run(request: PromiseLike<Answer>): Promise<void> {
    // In Safari a pressed button has no focus, so there is none to return.
    const hadFocus = document.activeElement !== document.body;
    const places = [document.activeElement, this.element, this.element.parentElement] as (HTMLElement | null)[];
    this.disable.emit();
    let answer: Answer | undefined;
    try {
      answer = await request;
    } catch (reason) {
      this.messages.showError(reason);
    }
    // The customer may have gone to another section meanwhile.
    if (this.destroyRef.destroyed) return;
    if (answer !== undefined) this.onComplete.emit(answer);
    this.enable.emit();
    afterNextRender(() => hadFocus && returnFocus(places), { injector: this.injector });
  }
}

/** A dimmed list takes no keys. Afterwards they go on where they were, or as near to it as what is left allows. */
function returnFocus(places: readonly (HTMLElement | null)[]): void {
  if (document.activeElement !== document.body) return;
  const place = places.find(place => place?.isConnected);
  (place?.matches('button') ? place : place?.querySelector<HTMLElement>('button:enabled'))?.focus();
}
