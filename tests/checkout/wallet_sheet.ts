import { type Page } from '@playwright/test';

/** The sheet closes under the click, which then may not hear that it has arrived. */
export async function payInSheet(sheet: Page, card: string): Promise<void> {
  const closed = sheet.waitForEvent('close');
  await sheet
    .getByRole('button', { name: card })
    .click()
    .catch(() => undefined);
  await closed;
}
