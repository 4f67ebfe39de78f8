import { Component, DestroyRef, inject, type OnInit } from '@angular/core';
import { whenPlatformTakesCalls } from '../../platform/runtime/platform_ready';

/** The base of components that need the widget platform: `ovWidgetReady` runs once, as soon as it is there. */
@Component({ selector: 'ov-orvalia-widget-ready', template: '' })
export class WidgetReadyComponent implements OnInit {
  private readonly waiting = new AbortController();

  constructor() {
    inject(DestroyRef).onDestroy(() => this.waiting.abort());
  }

  ngOnInit(): void {
    whenPlatformTakesCalls(() => this.ovWidgetReady(), this.waiting.signal);
  }

  // eslint-disable-next-line @typescript-eslint/no-empty-function -- for subclasses
  ovWidgetReady(): void {}
}
