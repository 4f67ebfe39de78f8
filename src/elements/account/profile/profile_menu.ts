import { Component, computed, DestroyRef, effect, ElementRef, inject, input, linkedSignal, untracked } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { mdiMenu, mdiPower, mdiShuffleVariant } from '@mdi/js';
import { BeautifyKeyPipe } from '../../../common/texts/text_pipes';
import { type CustomerModel } from '../../../common/customer/customer_model';
import { Icon } from '../../../common/ui/icon/icon';
import { isPlainClick } from '../../../common/ui/plain_click';
import { ProfilePageService } from './profile_page_service';
import { SignOut } from './sign_out';
import { UserMenuItemComponent } from './user_menu_item';

/** The menu beside the open section. It also brings the section in line with the page's address. */
@Component({
  selector: 'ov-profile-page-menu',
  imports: [BeautifyKeyPipe, Icon, MatButton, UserMenuItemComponent],
  template: `
    <div class="ov-menu-user" [attr.aria-label]="(customer()?.name ?? '') + ' user profile'" role="group">
      <img class="ov-menu-picture" alt="" [src]="customer()?.image" />
      <span class="ov-menu-name">{{ customer()?.name }}</span>
    </div>
    <button type="button" matButton="outlined" class="ov-menu-toggle" data-hook="menu-toggle" [attr.aria-expanded]="isOpen()" (click)="toggle()">
      <ov-icon matButtonIcon [path]="icons.mdiMenu" />{{ shownKey() | beautifyKey }}
    </button>
    <div class="ov-menu-actions">
      @if (profile.doesOptionExist('switch_account')) {
        <a
          matButton
          data-hook="switch-account"
          [class.selected]="profile.isOptionSelected('switch_account')"
          [attr.href]="profile.getSectionHref('switch_account')"
          (click)="switchAccount($event)"
          ><ov-icon matButtonIcon [path]="icons.mdiShuffleVariant" />Switch Account</a
        >
      }
      <button type="button" matButton data-hook="logout" [disabled]="signOut.isRunning()" (click)="signOut.signOut()">
        <ov-icon matButtonIcon [path]="icons.mdiPower" />Logout
      </button>
    </div>
    <div role="navigation" class="ov-menu-nav" aria-label="Profile" [class.ov-is-closed]="!isOpen()">
      <ul class="ov-menu-entries" role="list">
        @for (option of profile.userMenuOptions(); track option.key) {
          <li><ov-user-menu-item isProfilePage [option]="option" /></li>
        }
      </ul>
    </div>
  `,
  styleUrl: './profile_menu.css',
})
export class ProfilePageMenuComponent {
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  protected readonly profile = inject(ProfilePageService);
  protected readonly signOut = inject(SignOut);

  readonly customer = input<CustomerModel>();

  protected readonly icons = { mdiMenu, mdiPower, mdiShuffleVariant };
  protected readonly shownKey = computed(() => this.profile.shownSectionKey() ?? 'menu');
  /** The menu folds on a phone, where it would push the section out of sight. A choice closes it. */
  protected readonly isOpen = computed(() => this.toggled() ?? this.profile.isMenuAllThereIs());
  private readonly toggled = linkedSignal<string, boolean | undefined>({
    source: () => `${this.shownKey()} ${this.profile.singleUserId}`,
    computation: () => undefined,
  });

  constructor() {
    // The sections are another set once the configuration tells whose site it is.
    effect(() => {
      this.profile.businessType();
      untracked(() => this.profile.setCurrentOptionFromUrl());
    });
    inject(DestroyRef).onDestroy(this.profile.onReturn(() => this.profile.setCurrentOptionFromUrl()));
    // Also the choice of what is open already.
    inject(DestroyRef).onDestroy(this.profile.onChange(() => this.fold()));
  }

  /** Where nothing folds, there is no button that could take the focus. */
  private fold(): void {
    this.toggled.set(undefined);
    if (this.host.contains(document.activeElement)) this.host.querySelector<HTMLElement>('.ov-menu-toggle')?.focus();
  }

  protected toggle(): void {
    this.toggled.set(!this.isOpen());
  }

  protected switchAccount(event: MouseEvent): void {
    if (isPlainClick(event)) this.profile.selectOptionByKey('switch_account');
  }
}
