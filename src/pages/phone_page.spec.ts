import { expect, it } from 'vitest';
import { settings } from '../../settings.ts';
import { renderPhonePage } from './phone_page.ts';

it('may ask every server of ours', () => {
  const own = { apiHostProduction: 'https://api.example', assetHost: 'https://assets.example', widgetHostProduction: 'https://widgets.example' };
  const page = renderPhonePage({ buildTag: '1', settings: { ...settings, ...own }, styles: '', firstContent: () => '', startScript: () => '' });
  const policy = /default-src ([^;]+);/.exec(page)![1]!.split(' ');
  expect(policy).toEqual(expect.arrayContaining(Object.values(own)));
});
