import { Component, input } from '@angular/core';

export interface InstagramPost {
  media_url?: string;
  caption?: string;
}

@Component({
  selector: 'ov-instagram-photo',
  template: '<img class="ov-instagram-image" loading="lazy" [src]="postData()?.media_url" [alt]="postData()?.caption ?? \'\'" />',
  styles: `
    :host {
      display: block;
      aspect-ratio: 1;
      overflow: hidden;
      background: color-mix(in srgb, currentcolor 8%, transparent);
    }
    .ov-instagram-image {
      display: block;
      width: 100%;
      height: 100%;
      max-width: none;
      margin: 0;
      border: 0;
      border-radius: 0;
      object-fit: cover;
    }
  `,
})
export class InstagramPhotoComponent {
  readonly postData = input<InstagramPost>();
}
