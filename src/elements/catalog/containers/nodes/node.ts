import { Component, computed, inject, input } from '@angular/core';
import { ElementsActionsService } from '../../../../common/actions/elements_actions_service';
import { Viewport } from '../../../../common/ui/viewport';
import { type ContainerNode, type ContainerRecord } from '../container_records';
import { MeasuredWidths } from '../measured_widths';
import { DESKTOP_ABOVE_PX, NodeStyleCalculator } from '../node_style_calculator';
import { BrandCardNodeComponent } from './brand_card_node';
import { EventNodeComponent } from './event_node';
import { ImageNodeComponent } from './image_node';
import { ProductNodeComponent } from './product_node';
import { TextNodeComponent } from './text_node';

/** One tile in its place: gives it its size and draws what kind it is. */
@Component({
  selector: 'ov-node',
  imports: [BrandCardNodeComponent, EventNodeComponent, ImageNodeComponent, ProductNodeComponent, TextNodeComponent],
  templateUrl: './node.html',
  styleUrl: './node.css',
})
export class NodeComponent {
  private readonly actions = inject(ElementsActionsService);
  private readonly viewport = inject(Viewport);
  private readonly widths = inject(MeasuredWidths);

  readonly node = input<ContainerNode | null>();
  readonly nodeIndex = input<number | null>();
  readonly containerElement = input<HTMLElement | null>();
  readonly container = input<ContainerRecord | null>();
  readonly isInsideSlider = input<boolean | null>();
  readonly isVisible = input<boolean | null>();
  readonly isHero = input<boolean | null>();
  readonly containerHeight = input<number | null>();

  readonly isDesktop = computed(() => this.viewport.width() > DESKTOP_ABOVE_PX);
  private readonly calculator = computed(() => this.calculateNodeStyle());
  readonly nodeStyle = computed(() => this.calculator()?.calculateNodeStyle());
  readonly nodeInnerStyle = computed(() => this.calculator()?.calculateNodeInnerStyle());

  calculateNodeStyle(): NodeStyleCalculator | undefined {
    const [node, container, element] = [this.node(), this.container(), this.containerElement()];
    if (!node || !container) return undefined;
    return new NodeStyleCalculator({
      windowWidth: this.viewport.width(),
      mainContainerWidth: element ? this.widths.widthOf(element)() : undefined,
      node,
      container,
      containerHeight: this.containerHeight() ?? undefined,
    });
  }

  nodeClicked(node: ContainerNode): void {
    this.actions.performActions(node.actions);
  }
}
