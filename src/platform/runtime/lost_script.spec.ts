import { expect, it } from 'vitest';
import { bringBackIfLost } from './lost_script';

it('asks once more for a script that was lost, and not for one that is held back', () => {
  const scripts = () => [...document.querySelectorAll('script')].map(({ src }) => src);
  const put = (type: string) => {
    const script = Object.assign(document.createElement('script'), { type, src: 'https://widgets.example/other.js' });
    document.head.append(script);
    return script;
  };
  bringBackIfLost(/\/other\.js/, () => false);
  const heldBack = put('text/plain');
  heldBack.dispatchEvent(new Event('error'));
  expect(heldBack.isConnected).toBe(true);
  heldBack.remove();

  const lost = put('');
  lost.dispatchEvent(new Event('error'));
  expect(lost.isConnected).toBe(false);
  expect(scripts()).toEqual(['https://widgets.example/other.js']);
  // The next attempts are not lost scripts of the page.
  put('').dispatchEvent(new Event('error'));
  expect(scripts()).toHaveLength(2);
});
