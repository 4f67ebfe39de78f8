import { computed, Directive, input, type TemplateRef } from '@angular/core';
import { type ContainerRecord } from '../container_records';

/** What a layout is given for each child container. */
export interface ChildContext {
  $implicit: ContainerRecord;
  groupTitle?: string;
}

/** What the layouts share: a container's own tiles, then its child containers. */
@Directive()
export abstract class Layout {
  readonly container = input.required<ContainerRecord>();
  readonly containerElement = input<HTMLElement | null>();
  /** Draws a child container. */
  readonly child = input<TemplateRef<ChildContext> | null>(null);

  protected readonly nodes = computed(() => this.container().nodes ?? []);
  protected readonly containers = computed(() => this.container().containers ?? []);
}
