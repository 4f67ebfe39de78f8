import { NgTemplateOutlet } from '@angular/common';
import { afterNextRender, Component, computed, DestroyRef, type ElementRef, inject, signal, viewChild } from '@angular/core';
import { oneAfterAnother } from '../../../../common/ui/one_after_another';
import { Viewport } from '../../../../common/ui/viewport';
import { NodeComponent } from '../nodes/node';
import { ContainerHeaderComponent } from './container_header';
import { Layout } from './layout';
import { ScrollButtonComponent } from './scroll_button';

const SCROLL_END_MS = 100;
const BUTTON_STRIP_PX = 64;
const NARROW_NODE_PX = 120;

/** One row that goes on beyond its edges. */
@Component({
  selector: 'ov-horizontal-list',
  imports: [ContainerHeaderComponent, NgTemplateOutlet, NodeComponent, ScrollButtonComponent],
  templateUrl: './horizontal_list.html',
  styleUrl: './horizontal_list.css',
})
export class HorizontalListComponent extends Layout {
  private readonly area = viewChild.required<ElementRef<HTMLElement>>('area');
  private readonly content = viewChild.required<ElementRef<HTMLElement>>('content');

  private readonly count = oneAfterAnother(() => this.nodes().length, Math.ceil(inject(Viewport).width() / NARROW_NODE_PX));
  /** Tiles beyond the edge come when the browser has nothing else to do. */
  protected readonly drawnNodes = computed(() => this.nodes().slice(0, this.count()));

  private readonly extent = signal({ full: 0, visible: 0, position: 0 }, { equal: (one, other) => JSON.stringify(one) === JSON.stringify(other) });
  readonly shouldShowScrollButtons = computed(() => this.extent().full > this.extent().visible);
  readonly shouldShowScrollLeft = computed(() => this.shouldShowScrollButtons() && this.extent().position > 0);
  readonly shouldShowScrollRight = computed(() => {
    const { full, visible, position } = this.extent();
    // Zoomed pages scroll to fractions of a pixel.
    return this.shouldShowScrollButtons() && position + visible < full - 1;
  });
  #scrollEnd: ReturnType<typeof setTimeout> | undefined;

  constructor() {
    super();
    const sizes = 'ResizeObserver' in window ? new ResizeObserver(() => this.handleScroll()) : undefined;
    afterNextRender({
      read: () => {
        sizes?.observe(this.area().nativeElement);
        sizes?.observe(this.content().nativeElement);
      },
    });
    inject(DestroyRef).onDestroy(() => {
      sizes?.disconnect();
      clearTimeout(this.#scrollEnd);
    });
  }

  handleScroll(): void {
    const { scrollWidth, clientWidth, scrollLeft } = this.area().nativeElement;
    // A list behind another screen has no width.
    if (!clientWidth) return;
    this.extent.set({ full: scrollWidth, visible: clientWidth, position: scrollLeft });
  }

  onAreaScrolled(): void {
    clearTimeout(this.#scrollEnd);
    this.#scrollEnd = setTimeout(() => this.handleScroll(), SCROLL_END_MS);
  }

  scrollLeft(): void {
    this.area().nativeElement.scrollLeft -= this.pageWidth();
  }

  scrollRight(): void {
    this.area().nativeElement.scrollLeft += this.pageWidth();
  }

  private pageWidth(): number {
    return this.area().nativeElement.clientWidth - BUTTON_STRIP_PX;
  }
}
