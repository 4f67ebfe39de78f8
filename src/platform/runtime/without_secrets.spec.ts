import { expect, it } from 'vitest';
import { withoutSecrets } from './without_secrets';

it('hides passwords and card nonces, wherever they stand', () => {
  const request = {
    url: 'users/customer/sign_in.json',
    data: { email: 'a@b.example', password: 'wine1234', cards: [{ nonce: 'abc', last_4: '4242' }] },
    body: 'email=a%40b.example&user%5Bpassword%5D=wine1234&bundle_id=7',
  };
  const shown = JSON.stringify(withoutSecrets(request));
  expect(shown).not.toMatch(/wine1234|abc/);
  expect(shown).toContain('4242');
  expect(shown).toContain('bundle_id=7');
});

it('survives a record that holds itself', () => {
  const record: Record<string, unknown> = {};
  record['self'] = record;
  expect(() => withoutSecrets(record)).not.toThrow();
});
