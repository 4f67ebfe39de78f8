import { Component, inject } from '@angular/core';
import { ProfileSection } from '../../modules/customer_profile/profile_section';
import { AppConfigService } from '../config/app_config_service';
import { AppShell } from '../shell/app_shell';
import { IdentityBarcode } from './identity_barcode';

@Component({
  selector: 'ov-profile-screen',
  imports: [IdentityBarcode, ProfileSection],
  template: `
    @if (shell.customer().isLoggedIn) {
      <ov-profile-section [merchant]="shell.merchant()" />
      <ov-identity-barcode kind="app" [id]="config.bundleId" />
    }
  `,
})
export class ProfileScreen {
  protected readonly shell = inject(AppShell);
  protected readonly config = inject(AppConfigService);
}
