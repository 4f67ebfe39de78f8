import { afterEach, expect, it, vi } from 'vitest';
import { createRecordingClient } from '../client/recording_client.testing';
import { shareStoreRecord } from './store_record';

afterEach(() => vi.useRealTimers());

it("answers a page's start from one read of the store's record, and asks anew later or after a change", async () => {
  vi.useFakeTimers();
  const { client, sent } = createRecordingClient({ data: {} });
  shareStoreRecord(client);
  const read = (id: number) => client.getJSON(`merchants/${id}.json`, { without_root_container: true });
  const reads = () => sent.filter(({ type }) => type === 'GET').length;

  await Promise.all([read(1), read(1)]);
  await client.postJSON('widget_stat.json', {});
  await read(1);
  expect(reads()).toBe(1);
  await read(2);
  expect(reads()).toBe(2);
  await client.deleteJSON('merchants/1/app_notification.json');
  await read(1);
  expect(reads()).toBe(3);
  vi.advanceTimersByTime(60_000);
  await read(1);
  expect(reads()).toBe(4);
});
