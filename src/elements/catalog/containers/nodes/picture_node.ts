import { computed, Directive, inject, InjectionToken, input, linkedSignal } from '@angular/core';
import { ElementsActionsService } from '../../../../common/actions/elements_actions_service';
import { SarvikApiService } from '../../../../common/api/sarvik_api_service';
import { shownPictures } from '../../../product/picture/shown_pictures';
import { sendEventStat } from '../../catalog_calls';
import { type ContainerNode } from '../container_records';
import { type StyleMap } from '../node_style_calculator';

const STATISTICS_NAME = 'ContainersWidget';
const VIEWED_AFTER_MS = 1000;

/** What holds pictures that count and act in a way of their own, such as the banners of a search. */
export interface PictureHolder {
  pictureClicked(index: number): void;
}

export const PICTURE_HOLDER = new InjectionToken<PictureHolder>('PICTURE_HOLDER');

/** What image banners and brand cards share: they count who saw and who clicked them, and perform their actions. */
@Directive()
export abstract class PictureNode {
  private readonly api = inject(SarvikApiService);
  private readonly actions = inject(ElementsActionsService);
  private readonly holder = inject(PICTURE_HOLDER, { optional: true });

  readonly node = input<ContainerNode | null>();
  readonly nodeIndex = input<number | null>();
  readonly nodeInnerStyle = input<StyleMap | null>();

  protected readonly params = computed(() => this.node()?.params ?? {});
  /** A picture that the page has shown doesn't fade in again. */
  readonly didImageLoad = linkedSignal({
    source: this.node,
    computation: node => [node?.params?.image_url, node?.params?.desktop_image_url].some(address => !!address && shownPictures().has(address)),
  });
  private readonly loadedNodes = new Set<unknown>();

  imageClicked(): void {
    if (this.holder) return this.holder.pictureClicked(this.nodeIndex() ?? 0);
    this.trackNodeClick();
    this.actions.performActions(this.node()?.actions);
  }

  imageLoaded(): void {
    this.didImageLoad.set(true);
    this.trackViewIfNeeded();
  }

  trackNodeClick(): void {
    try {
      this.trackEvent('node_clicked');
    } catch (error) {
      console.error('Failed tracking node click', error);
    }
  }

  /** Counts a view for each tile that this one has been. */
  trackViewIfNeeded(): void {
    const node = this.node();
    if (this.holder || !node?.params?.track_views) return;
    setTimeout(() => {
      const id = node.params?.id;
      if (this.loadedNodes.has(id)) return;
      this.loadedNodes.add(id);
      this.trackEvent('node_viewed', node);
    }, VIEWED_AFTER_MS);
  }

  trackEvent(event: string, node = this.node()): void {
    void sendEventStat(this.api, STATISTICS_NAME, event, { node_type: node?.type, node_params: node?.params });
  }
}
