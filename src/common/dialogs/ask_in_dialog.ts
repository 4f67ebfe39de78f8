import { type Injector } from '@angular/core';
import { MatDialog } from '@angular/material/dialog';
import { firstValueFrom } from 'rxjs';
import { type CommonModalData } from '../ui/common_modal/common_modal';
import { openCommonModal } from '../ui/common_modal/open_common_modal';
import { ThemedOverlays } from '../ui/theme/themed';
import { findPartInSight } from './part_in_sight';

export async function askInDialog(injector: Injector, data: CommonModalData): Promise<boolean | undefined> {
  await findPartInSight();
  injector.get(ThemedOverlays);
  return firstValueFrom(openCommonModal(injector.get(MatDialog), data).afterClosed(), { defaultValue: undefined });
}
