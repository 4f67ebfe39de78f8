import { Component } from '@angular/core';

/** Stands where a product line is being loaded. */
@Component({
  selector: 'ov-line-placeholder',
  template: `
    <svg role="img" aria-label="Loading" viewBox="0 0 220 100">
      <rect x="10" y="10" width="60" height="80" rx="3" />
      <rect x="80" y="10" width="120" height="40" rx="3" />
      <rect x="80" y="70" width="40" height="20" rx="3" />
      <rect x="160" y="70" width="40" height="20" rx="3" />
    </svg>
  `,
  styles: `
    :host {
      display: block;
      max-width: 330px;
    }
    svg {
      display: block;
      width: 100%;
      fill: currentcolor;
      opacity: 0.1;
      animation: ov-breathe 1.4s ease-in-out infinite alternate;
    }
    @keyframes ov-breathe {
      to {
        opacity: 0.04;
      }
    }
    @media (prefers-reduced-motion: reduce) {
      svg {
        animation: none;
      }
    }
  `,
})
export class LinePlaceholder {}
