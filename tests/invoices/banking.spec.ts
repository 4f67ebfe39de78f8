import { DESKTOP, PHONE, signInByEmail } from '../account/site.ts';
import { expect, test } from '../rig.ts';

const DOCUMENT = { name: 'statement.pdf', mimeType: 'application/pdf', buffer: Buffer.from('%PDF-1.4') };

for (const viewport of [DESKTOP, PHONE]) {
  test.describe(`at ${viewport.width} px`, () => {
    test.use({ viewport });

    test('a restaurant connects a bank account and proves that it is its own', async ({ page, shop }) => {
      await page.goto(`${shop.merchant}/wholesale`);
      await page.goto(`${shop.merchant}/login`);
      await page.getByRole('button', { name: "I'm a Customer" }).click();
      await signInByEmail(page, 'owner@example.com');
      await page.waitForURL(`${shop.merchant}/`);
      await page.goto(`${shop.merchant}/profile?section=billing&sub_section=banking`);

      const accounts = page.locator('[data-hook=payment-method-item]');
      await expect(accounts).toHaveText(/6789\s*Status:\s*Verified/);
      await page.getByRole('button', { name: 'Continue' }).click();
      await expect(accounts).toHaveCount(0);
      await page.getByRole('button', { name: 'Cancel' }).click();
      await expect(accounts).toHaveCount(1);

      await page.getByRole('button', { name: 'Continue' }).click();
      const entries = { ownerName: 'Osteria Lupo', accountNumber: '000123454321', routingNumber: '021000021' };
      for (const [kind, text] of Object.entries(entries)) await page.frameLocator(`iframe[src*="kind=${kind}"]`).getByRole('textbox').fill(text);
      await page.getByRole('button', { name: 'Save' }).click();
      await page.getByRole('button', { name: 'Later' }).click();
      await expect(accounts.filter({ hasText: '4321' })).toContainText('Not verified');
      await page.getByRole('button', { name: 'Upload document' }).click();

      await page.getByRole('button', { name: 'Submit' }).click();
      await expect(page.getByText('Please choose a document.')).toBeVisible();
      await page.getByLabel('Please upload your account ownership document').setInputFiles(DOCUMENT);
      await page.getByRole('button', { name: 'Submit' }).click();
      await expect(page.getByText('Thank you!')).toBeVisible();
      await expect(accounts).toHaveCount(2);
      await expect(accounts.filter({ hasText: '4321' })).toContainText('Verified');
      const [sent] = (await shop.api.requests('owner_verification')).slice(-1);
      expect(sent!.body).toMatchObject({
        payment_receiver: '501_distributor',
        verification_data: { type: 'documents', documents: [{ name: 'statement.pdf', data: 'data:application/pdf;base64,JVBERi0xLjQ=' }] },
      });
    });
  });
}
