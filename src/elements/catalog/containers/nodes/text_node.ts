import { Component, computed, ElementRef, inject, input, output } from '@angular/core';
import { SafeHtmlPipe } from '../../../../common/markup/safe_html_pipe';
import { kindWithin } from '../../../../common/markup/sanitize_markup';
import { type ContainerNode } from '../container_records';
import { type StyleMap } from '../node_style_calculator';
import { TILE_MARKUP } from './tile_markup';

/** Markup, mostly the merchant's own. Whoever placed the tile performs its actions. */
@Component({
  selector: 'ov-text-node',
  imports: [SafeHtmlPipe],
  template: `
    @if (node(); as node) {
      <div
        class="ov-text-tile"
        [class.actionable]="hasActions()"
        [attr.role]="roleAttribute()"
        [attr.tabindex]="hasActions() ? 0 : null"
        [attr.aria-label]="nodeAriaLabel() || null"
        [innerHTML]="node.params?.text | safeHtml: markup()"
        (click)="onNodeClicked()"
        (keydown.enter)="onKey($event)"
        (keydown.space)="onKey($event)"
      ></div>
    }
  `,
  styleUrl: './text_node.css',
})
export class TextNodeComponent {
  readonly node = input<ContainerNode | null>();
  readonly nodeIndex = input<number | null>();
  readonly nodeInnerStyle = input<StyleMap | null>();
  readonly nodeClicked = output<ContainerNode>();

  private readonly tileMarkup = inject(TILE_MARKUP);
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  /** Asked when the tile is in its place. */
  protected readonly markup = computed(() => kindWithin(this.host, this.tileMarkup));
  readonly hasActions = computed(() => !!this.node()?.actions?.length);
  readonly isClickable = computed(() => this.hasActions() && this.node()!.actions![0]!.type !== 'noAction');
  readonly roleAttribute = computed(() => (this.hasActions() ? 'button' : 'presentation'));
  readonly nodeTitle = computed(() => this.node()?.params?.title?.split(' - ')[0] ?? '');
  readonly nodeActionText = computed(() => (this.isClickable() ? 'Click for more products' : ''));
  readonly nodeAriaLabel = computed(() => [this.nodeTitle(), this.nodeActionText()].filter(Boolean).join('. '));

  onNodeClicked(): void {
    this.nodeClicked.emit(this.node()!);
  }

  /** A link inside the text keeps its keys. */
  protected onKey(event: Event): void {
    if (!this.hasActions() || event.target !== event.currentTarget) return;
    event.preventDefault();
    this.onNodeClicked();
  }
}
