import { computed, Directive, HostAttributeToken, inject, input } from '@angular/core';
import { Host, type Destination } from './host';

/**
 * `<a [ovWayTo]="{ to: 'cart' }">…</a>` is a link where the host has an address for the place. In a frame or the phone app,
 * where it has none, it looks and acts like one.
 */
@Directive({
  selector: 'a[ovWayTo]',
  host: {
    '[attr.href]': 'href()',
    '[attr.role]': "href() ? null : 'link'",
    '[attr.tabindex]': 'tabIndex()',
    '[style.cursor]': "href() ? null : 'pointer'",
    '(click)': 'go()',
    '(keydown.enter)': 'go()',
  },
})
export class WayToDirective {
  private readonly host = inject(Host);
  private readonly givenTabIndex = inject(new HostAttributeToken('tabindex'), { optional: true });

  readonly ovWayTo = input.required<Destination>();
  protected readonly href = computed(() => this.host.href(this.ovWayTo()));
  protected readonly tabIndex = computed(() => this.givenTabIndex ?? (this.href() ? null : '0'));

  /** The browser follows a link by itself. */
  protected go(): void {
    if (!this.href()) this.host.go(this.ovWayTo());
  }
}
