import type { TabChannel } from './other_tabs';

/**
 * Reaches the other tabs while the page is shown. An open channel would keep the browser from bringing the page back at
 * once at "Back": a page that waits for that can't take messages.
 */
export class PageChannel implements TabChannel {
  onmessage: TabChannel['onmessage'] = null;
  #channel: BroadcastChannel | undefined;

  constructor(private readonly name: string) {
    this.open();
  }

  open(): void {
    this.#channel = new BroadcastChannel(this.name);
    this.#channel.onmessage = event => this.onmessage?.(event);
  }

  close(): void {
    this.#channel?.close();
    this.#channel = undefined;
  }

  postMessage(message: unknown): void {
    this.#channel?.postMessage(message);
  }
}
