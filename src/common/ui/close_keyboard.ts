import { isSafari, isTouchDevice } from '../../platform/runtime/browser_checks';

/** After a form that a script handles, iPhones leave the keyboard open, over what was searched for. */
export function closeKeyboard(): void {
  if (isSafari() && isTouchDevice) (document.activeElement as HTMLElement | null)?.blur();
}
