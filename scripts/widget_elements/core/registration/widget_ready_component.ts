import { Component, DestroyRef, inject, type OnInit } from '@angular/core';
import { PLATFORM_IS_READY } from './platform_ready';

/** The base of components that need the widget platform: `ovWidgetReady` runs once, as soon as it is there. */
@Component({ selector: 'ov-orvalia-widget-ready', template: '' })
export class WidgetReadyComponent implements OnInit {
  private readonly waiting = new AbortController();

  constructor() {
    inject(DestroyRef).onDestroy(() => this.waiting.abort());
  }

  ngOnInit(): void {
    // The parameters are there shortly before the event, and stay when the event has passed.
    if ((window.orvaliaWidget as typeof window.orvaliaWidget | undefined)?.initParams) this.ovWidgetReady();
    else window.addEventListener(PLATFORM_IS_READY, () => this.ovWidgetReady(), { once: true, signal: this.waiting.signal });
  }

  // eslint-disable-next-line @typescript-eslint/no-empty-function -- for subclasses
  ovWidgetReady(): void {}
}
