import { DatePipe } from '@angular/common';
import { Component, computed, input, linkedSignal, output } from '@angular/core';
import { titleCase } from '../../../../common/texts/option_texts';
import { type ContainerNode } from '../container_records';
import { type StyleMap } from '../node_style_calculator';

/** Whoever placed the tile performs its actions. */
@Component({
  selector: 'ov-event-node',
  imports: [DatePipe],
  templateUrl: './event_node.html',
  styleUrls: ['./tile.css', './event_node.css'],
})
export class EventNodeComponent {
  readonly node = input<ContainerNode | null>();
  readonly nodeIndex = input<number | null>();
  readonly nodeInnerStyle = input<StyleMap | null>();
  readonly isDesktop = input<boolean | null>();
  readonly nodeClicked = output<ContainerNode>();

  protected readonly params = computed(() => this.node()?.params ?? {});
  protected readonly didImageLoad = linkedSignal({ source: this.node, computation: () => false });
  protected readonly title = computed(() => titleCase(this.params().title ?? ''));

  readonly shouldShowTitle = computed(() => !!this.params().show_title && !!this.params().title);
  readonly hasBanner = computed(() => !!this.params().banner_text);
  readonly hasActions = computed(() => !!this.node()?.actions?.length);

  onNodeClicked(): void {
    this.nodeClicked.emit(this.node()!);
  }

  onImageLoad(): void {
    this.didImageLoad.set(true);
  }
}
