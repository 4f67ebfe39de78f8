import { Component, input } from '@angular/core';
import { fromJson } from '../from_json';
import { InstagramHeaderComponent } from './instagram_header';
import { InstagramPhotoComponent, type InstagramPost } from './instagram_photo';

export interface InstagramData {
  profile_picture_url?: string;
  biography?: string;
  instagram_posts?: InstagramPost[];
}

/** A store's Instagram profile: who it is, and its posts in three columns. */
@Component({
  selector: 'ov-instagram-viewer',
  imports: [InstagramHeaderComponent, InstagramPhotoComponent],
  template: `
    @if (instagramData(); as profile) {
      <ov-instagram-header [profilePicture]="profile.profile_picture_url" [instaBiography]="profile.biography" />
      <div class="ov-instagram-posts" role="list">
        @for (post of profile.instagram_posts; track $index) {
          <ov-instagram-photo role="listitem" [postData]="post" />
        }
      </div>
    }
  `,
  styles: `
    :host {
      display: block;
    }
    .ov-instagram-posts {
      display: grid;
      grid-template-columns: repeat(3, minmax(0, 1fr));
      gap: 4px;
    }
  `,
})
export class InstagramViewerComponent {
  readonly instagramData = input(undefined, { transform: fromJson<InstagramData> });
}
