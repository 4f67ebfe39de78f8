/** The buttons at the page's edge stand there before their panels. The last press without a panel is repeated once there is one. */
import { onceInWindow } from '../../platform/window/window_store';

const early = () => onceInWindow<{ press?: () => void }>('early press', () => ({}));

export function pressLater(press: () => void): void {
  early().press = press;
}

/** Called by whoever has made a panel. A press that waits for another one goes on waiting. */
export function repeatEarlyPress(): void {
  const { press } = early();
  early().press = undefined;
  press?.();
}
