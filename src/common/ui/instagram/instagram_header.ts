import { Component, input } from '@angular/core';

@Component({
  selector: 'ov-instagram-header',
  template: `
    @if (profilePicture(); as picture) {
      <img class="ov-instagram-picture" alt="icon" [src]="picture" />
    }
    <span class="ov-instagram-biography" tabindex="0">{{ instaBiography() }}</span>
  `,
  styles: `
    :host {
      display: flex;
      align-items: center;
      gap: 12px;
      padding-bottom: 16px;
    }
    .ov-instagram-picture {
      flex: none;
      width: 40px;
      height: 40px;
      margin: 0;
      border: 0;
      border-radius: 50%;
      object-fit: cover;
    }
    .ov-instagram-biography {
      min-width: 0;
      white-space: pre-line;
      overflow-wrap: anywhere;
    }
  `,
})
export class InstagramHeaderComponent {
  readonly profilePicture = input<string>();
  readonly instaBiography = input<string>();
}
