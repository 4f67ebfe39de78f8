import { Component, computed, input, numberAttribute } from '@angular/core';

const BAR_DISTANCE = 25;

/** Grey bars that stand where text is being loaded. */
@Component({
  selector: 'ov-content-loading-placeholder',
  template: `
    <svg role="img" aria-label="Loading" viewBox="0 0 500 500" preserveAspectRatio="xMinYMin slice" [style.aspect-ratio]="500 / height()">
      @for (top of bars(); track top) {
        <rect width="500" height="20" rx="4" [attr.y]="top" />
      }
    </svg>
  `,
  styles: `
    :host {
      display: block;
      min-height: 55px;
    }
    svg {
      display: block;
      width: 100%;
      fill: currentColor;
      opacity: 0.12;
      animation: ov-breathe 1.4s ease-in-out infinite alternate;
    }
    @keyframes ov-breathe {
      to {
        opacity: 0.05;
      }
    }
    @media (prefers-reduced-motion: reduce) {
      svg {
        animation: none;
      }
    }
  `,
})
export class ContentLoadingPlaceholderComponent {
  readonly amountOfNodesToRender = input(2, { transform: numberAttribute });
  protected readonly bars = computed(() => Array.from({ length: this.amountOfNodesToRender() }, (_, index) => index * BAR_DISTANCE));
  protected readonly height = computed(() => this.bars().length * BAR_DISTANCE);
}
