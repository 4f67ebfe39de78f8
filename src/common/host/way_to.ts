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
    '(click)': 'go($event)',
    '(keydown.enter)': 'go($event)',
  },
})
export class WayToDirective {
  private readonly host = inject(Host);
  private readonly givenTabIndex = inject(new HostAttributeToken('tabindex'), { optional: true });

  readonly ovWayTo = input.required<Destination>();
  protected readonly href = computed(() => this.host.href(this.ovWayTo()));
  protected readonly tabIndex = computed(() => this.givenTabIndex ?? (this.href() ? null : '0'));

  /** The browser follows a link by itself, unless something on the page has come meanwhile that leads there better. */
  protected go(event: Event): void {
    if (this.host.href(this.ovWayTo())) return;
    event.preventDefault();
    this.host.go(this.ovWayTo());
  }
}
