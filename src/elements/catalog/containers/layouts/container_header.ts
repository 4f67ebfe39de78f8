import { Component, computed, inject, input } from '@angular/core';
import { ElementsActionsService } from '../../../../common/actions/elements_actions_service';
import { type ContainerRecord } from '../container_records';

@Component({
  selector: 'ov-container-header',
  template: `
    <!-- sketch_container.ts draws the same before this code is there. -->
    @if (params().show_container_title) {
      <div class="ov-container-header">
        <h2 class="ov-container-title ov-primary-color" tabindex="0" [attr.aria-label]="params().title">{{ params().title }}</h2>
        @if (gotActions()) {
          <button type="button" class="ov-container-all ov-primary-color" [attr.aria-label]="'Show All ' + (params().title ?? '')" (click)="showAll()">
            Show All
          </button>
        }
      </div>
    }
  `,
  styleUrl: './container_header.css',
})
export class ContainerHeaderComponent {
  private readonly actions = inject(ElementsActionsService);

  readonly container = input.required<ContainerRecord>();
  protected readonly params = computed(() => this.container().params ?? {});
  readonly gotActions = computed(() => !!this.params().actions?.length);

  showAll(): void {
    this.actions.performActions(this.params().actions);
  }
}
