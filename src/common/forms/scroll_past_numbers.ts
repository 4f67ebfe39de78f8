import { isOurs } from './forget_secrets';

/** Whoever types how many he wants and scrolls on with the mouse still over the field would change the number: browsers count with the wheel. */
export function scrollPastNumbers(): void {
  const letGo = ({ target }: Event) => target instanceof HTMLInputElement && target.type === 'number' && isOurs(target) && target.blur();
  document.addEventListener('wheel', letGo, { capture: true, passive: true });
}
