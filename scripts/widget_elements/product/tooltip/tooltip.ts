import { Directive, ElementRef, inject, input, type OnDestroy } from '@angular/core';
import { hideTooltip, showTooltip, type TooltipSide } from './tooltip_bubble';

/**
 * A short explanation beside its element, under the pointer and on keyboard focus. Cards carry several each and come
 * by the dozen, so nothing is made before a tooltip shows, and all share one bubble.
 */
@Directive({
  selector: '[ovTooltip]',
  host: {
    '[attr.aria-description]': 'ovTooltip() || null',
    '(pointerenter)': 'show()',
    '(focus)': 'show()',
    '(pointerleave)': 'hide()',
    '(blur)': 'hide()',
    '(keydown.escape)': 'hide()',
  },
})
export class TooltipDirective implements OnDestroy {
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  readonly ovTooltip = input<string | null>();
  readonly tooltipSide = input<TooltipSide>('left');

  protected show(): void {
    const text = this.ovTooltip();
    if (text) showTooltip(this.element, text, this.tooltipSide());
  }

  protected hide(): void {
    hideTooltip(this.element);
  }

  ngOnDestroy(): void {
    this.hide();
  }
}
