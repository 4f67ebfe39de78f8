import { isOurs } from './forget_secrets';

/** Whoever copies a code from a message takes a blank along, and some keyboards add one. No form of ours gets it: its server takes digits only. */
export function readCodesWithoutBlanks(): void {
  const clean = ({ target }: Event) => {
    if (!(target instanceof HTMLInputElement) || target.autocomplete !== 'one-time-code' || !/\s/.test(target.value) || !isOurs(target)) return;
    target.value = target.value.replaceAll(/\s/g, '');
  };
  // Before the form reads the field.
  window.addEventListener('input', clean, { capture: true });
}
