import { Component, computed, DestroyRef, type ElementRef, inject, input, linkedSignal, viewChild } from '@angular/core';
import { fromJson } from '../../../common/ui/from_json';
import { MerchantColors } from '../../../common/ui/theme/merchant_colors';
import { type ContainerRecord } from './container_records';
import { HorizontalListComponent } from './layouts/horizontal_list';
import { TilesComponent } from './layouts/tiles';
import { VerticalListComponent } from './layouts/vertical_list';
import { MeasuredWidths } from './measured_widths';
import { SliderComponent } from './slider/slider';

/**
 * Draws a merchant's tree of containers. Layouts hold containers in turn; they draw those with the template that they are
 * given here, so that no file has to know another one that knows it.
 */
@Component({
  selector: 'ov-container',
  imports: [HorizontalListComponent, SliderComponent, TilesComponent, VerticalListComponent],
  hostDirectives: [MerchantColors],
  template: `
    <ng-template #child let-container let-groupTitle="groupTitle">
      <ov-container [container]="container" [customContainerElement]="containerElement()" [groupTitle]="groupTitle" />
    </ng-template>
    <!-- Another tree is drawn anew: what a layout takes from it at its start never outlives it. -->
    @for (container of trees(); track container) {
      <div #wrapper class="ov-container">
        @switch (container.type) {
          @case ('vertical_list') {
            <ov-vertical-list [container]="container" [containerElement]="containerElement()" [child]="child" />
          }
          @case ('horizontal_list') {
            <ov-horizontal-list [container]="container" [containerElement]="containerElement()" [child]="child" />
          }
          @case ('tiles') {
            <ov-tiles [container]="container" [containerElement]="containerElement()" [groupTitle]="groupTitle()" [child]="child" />
          }
          @case ('slider') {
            <ov-slider [container]="container" [containerElement]="containerElement()" [child]="child" />
          }
        }
      </div>
    }
  `,
  styles: `
    :host {
      display: block;
      min-width: 0;
    }
  `,
})
export class ContainerComponent {
  private readonly widths = inject(MeasuredWidths);

  readonly container = input(undefined, { transform: fromJson<ContainerRecord> });
  /** What percentages count from; a tree hands down that of its root. */
  readonly customContainerElement = input<HTMLElement | null>();
  readonly groupTitle = input<string | null>();

  protected readonly trees = computed(() => [this.container() ?? []].flat());
  private readonly wrapper = viewChild<ElementRef<HTMLElement>>('wrapper');
  protected readonly containerElement = computed(() => this.customContainerElement() ?? this.wrapper()?.nativeElement);

  constructor() {
    const own = linkedSignal(() => this.wrapper()?.nativeElement);
    inject(DestroyRef).onDestroy(() => {
      const element = own();
      if (element) this.widths.forget(element);
    });
  }
}
