import { Directive, ElementRef, inject, input, type OnDestroy } from '@angular/core';
import { followTooltips, forgetTooltip, type TooltipSide } from './tooltip_bubble';

/**
 * A short explanation beside its element, under the pointer and on keyboard focus. Cards carry several each and come by
 * the dozen, so a tooltip is two attributes; the window's one pair of eyes and its one bubble do the rest.
 */
@Directive({
  selector: '[ovTooltip]',
  host: { '[attr.aria-description]': 'ovTooltip() || null', '[attr.data-ov-tooltip]': 'ovTooltip() ? tooltipSide() : null' },
})
export class TooltipDirective implements OnDestroy {
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  readonly ovTooltip = input<string | null>();
  readonly tooltipSide = input<TooltipSide>('left');

  constructor() {
    followTooltips();
  }

  ngOnDestroy(): void {
    forgetTooltip(this.element);
  }
}
