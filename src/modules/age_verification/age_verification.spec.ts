import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { installColorScheme } from '../../platform/runtime/color_scheme';
import { register } from '../../platform/runtime/remote_function';
import { deliverOwnMessages } from '../../common/deliver_own_messages.testing';
import { start } from './age_verification';

const heard: unknown[] = [];
let body: HTMLElement;

const find = (hook: string) => body.querySelector<HTMLElement>(`[data-hook="age-${hook}"]`);
const showQuestion = async (hash: string) => {
  location.hash = hash;
  await start(body);
  expect(find('check-question')).toBeNull();
  await vi.waitFor(() => expect(find('check-question')).not.toBeNull());
};

beforeEach(() => {
  deliverOwnMessages();
  installColorScheme();
  body = document.body.appendChild(document.createElement('section'));
  body.innerHTML = '<main class="ov-view"></main>';
  heard.length = 0;
});

afterEach(() => body.remove());

it('asks what the address says, reports each answer and then tells the widget', async () => {
  register('Analytics_dispatchAction', report => void heard.push(report), true);
  for (const answer of ['onLegalAge', 'onUnderAge']) register(`AgeVerification_${answer}`, () => void heard.push(answer), true);

  await showQuestion('#/widget/demo?age_params={"header":"Wine %26 beer: 21?","description":"The law asks."}');
  expect(find('check-question')!.textContent).toBe('Wine & beer: 21?');
  expect(find('check-subtitle')!.textContent).toBe('The law asks.');
  expect(document.activeElement).toBe(body.querySelector('[role="dialog"]'));

  find('button-yes')!.click();
  find('button-no')!.click();
  const report = (label: boolean) => ({ action_name: 'trackEvent', action_params: { category: 'age_verification', action: 'status', label } });
  await vi.waitFor(() => expect(heard).toEqual([report(true), 'onLegalAge', report(false), 'onUnderAge']));
});

it('leaves the question out for a merchant who has only a text', async () => {
  await showQuestion('#/widget/demo?age_params={"header":"","description":"Only for adults."}');
  expect([find('check-question')!.textContent, find('check-subtitle')!.textContent]).toEqual(['', 'Only for adults.']);
});

it.each(['#/widget', '#/widget/demo?age_params={"header":"","description":" "}', '#/widget/demo?age_params=null', '#/widget/demo?age_params={"header":{}'])(
  'asks the usual question at %s',
  async hash => {
    await showQuestion(hash);
    expect(find('check-question')!.textContent).toBe('Are you over 21?');
    expect(find('check-subtitle')).toBeNull();
  },
);
