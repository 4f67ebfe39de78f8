import { computed, effect, ElementRef, inject, untracked } from '@angular/core';
import { isPhoneApp, openLayer } from '../../platform/runtime/layers';

/**
 * In the phone app, "Back" undoes a step within a screen before it leaves the screen:
 *
 *     stepBack(() => this.step() !== 'Main', () => this.show('Main'));
 */
export function stepBack(isAhead: () => boolean, undo: () => void): void {
  if (!isPhoneApp()) return;
  const element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  // The screen may wait behind another one.
  const isShown = () => element.getClientRects().length > 0;
  const canUndo = computed(isAhead);
  effect(onCleanup => {
    if (canUndo()) onCleanup(openLayer(() => untracked(undo), isShown));
  });
}
