import { NgTemplateOutlet } from '@angular/common';
import { afterNextRender, Component, contentChild, ElementRef, inject, Injector, input, output, signal, TemplateRef } from '@angular/core';
import { mdiChevronDown } from '@mdi/js';
import { Icon } from '../../../common/ui/icon/icon';
import { Choice } from './choice';

/**
 * Shows what is chosen, and the other options when somebody presses it. The content says how an option looks:
 *
 *     <ov-folded-choice [options]="stores()" [current]="store()" (chosen)="take($event)">
 *       <ng-template let-store>{{ store.name }}</ng-template>
 *     </ov-folded-choice>
 */
@Component({
  selector: 'ov-folded-choice',
  imports: [Choice, Icon, NgTemplateOutlet],
  template: `
    @if (isOpen()) {
      @for (option of options(); track $index) {
        <ov-choice [hook]="optionHook()" [isChosen]="option === current()" (chosen)="choose(option)">
          <ng-container [ngTemplateOutlet]="look()" [ngTemplateOutletContext]="{ $implicit: option }" />
        </ov-choice>
      }
    } @else if (current() !== undefined) {
      <button type="button" class="ov-current-choice" aria-expanded="false" [attr.data-hook]="currentHook()" (click)="open()">
        <span class="ov-current-choice-text"><ng-container [ngTemplateOutlet]="look()" [ngTemplateOutletContext]="{ $implicit: current() }" /></span>
        <ov-icon [attr.data-hook]="iconHook()" [path]="icon" />
      </button>
    }
  `,
  styleUrl: './current_choice.css',
  styles: `
    :host {
      display: grid;
      gap: 8px;
    }
    .ov-current-choice-text {
      flex: 1;
      min-width: 0;
      overflow-wrap: anywhere;
    }
  `,
})
export class FoldedChoice<Option> {
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly injector = inject(Injector);

  readonly options = input.required<readonly Option[]>();
  readonly current = input.required<Option | undefined>();
  readonly currentHook = input<string>();
  readonly iconHook = input<string>();
  readonly optionHook = input<string>();
  readonly chosen = output<Option>();

  protected readonly look = contentChild.required<TemplateRef<unknown>>(TemplateRef);
  protected readonly icon = mdiChevronDown;
  protected readonly isOpen = signal(false);

  protected open(): void {
    this.unfold(true);
  }

  protected choose(option: Option): void {
    this.chosen.emit(option);
    this.unfold(false);
  }

  /** The pressed button goes, and the focus with it. */
  private unfold(isOpen: boolean): void {
    this.isOpen.set(isOpen);
    afterNextRender(() => this.host.querySelector<HTMLElement>('button[aria-pressed="true"], button')?.focus(), { injector: this.injector });
  }
}
