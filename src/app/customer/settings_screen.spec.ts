import { TestBed } from '@angular/core/testing';
import { expect, it } from 'vitest';
import { SarvikApiService } from '../../common/api/sarvik_api_service';
import { provideElementServices } from '../../common/application/element_services';
import { MessageService } from '../../common/dialogs/message_service';
import { Host } from '../../common/host/host';
import { AppNotifications } from '../push/app_notifications';
import { PushManagerService } from '../push/push_manager_service';
import { AppShell } from '../shell/app_shell';
import { SettingsScreen } from './settings_screen';

it('lets nothing be changed before it is known what is chosen, since all is saved together', async () => {
  let answer = (_: object): void => undefined;
  const getJSON = () => new Promise<object>(resolve => (answer = resolve));
  TestBed.configureTestingModule({
    providers: [
      provideElementServices(),
      { provide: SarvikApiService, useValue: { getJSON } },
      { provide: AppShell, useValue: { merchant: () => ({ id: 101 }), customer: () => ({ id: 3, isLoggedIn: true, isReady: true }) } },
      { provide: Host, useValue: {} },
      { provide: MessageService, useValue: {} },
      { provide: PushManagerService, useValue: { hasUserdeniedPermission: () => false } },
      { provide: AppNotifications, useValue: {} },
    ],
  });
  const fixture = TestBed.createComponent(SettingsScreen);
  const switches = () => [...(fixture.nativeElement as HTMLElement).querySelectorAll<HTMLButtonElement>('[role="switch"]')];
  fixture.detectChanges();
  expect(switches().map(({ disabled }) => disabled)).toEqual([true, true, true]);
  answer({ promotional_channels: ['email'] });
  await fixture.whenStable();
  expect(switches().map(({ disabled, ariaChecked }) => [disabled, ariaChecked])).toEqual([
    [false, 'false'],
    [false, 'false'],
    [false, 'true'],
  ]);
});
