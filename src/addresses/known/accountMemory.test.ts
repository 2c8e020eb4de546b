/*
 * Checks what the account memory keeps on the device, by writing through one instance of the
 * module and reading through another.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { storeSurely } from '@/platform/deviceCache';
import { openKeyValueStore } from '@/platform/keyValueStore';
import { getSecureKeys } from '@/platform/secureStore';
import { createAlias } from '../testing/aliasRecord';
import type { SignatureRecord } from '../types';
import { accountMemory, recall, remember } from './accountMemory';

const stored = openKeyValueStore('account-memory');
/**
 * The index becomes the `derivePath`: main has 0, sales 1 and news 2.
 */
const [main, sales, news] = ['main', 'sales', 'news'].map((id, derivePath) =>
  createAlias(id, { derivePath }),
);

beforeEach(() => accountMemory.clear());

let starts = 0;
/** The module as another process or window has it. It shares the device. */
async function restart(): Promise<typeof import('./accountMemory')> {
  // Saving waits for an idle moment. A new instance that reads earlier would find nothing.
  await vi.waitFor(() => expect(stored.getString('alice')).toBeDefined());
  starts += 1;
  // A new query gives a new module with empty maps, so its `recall` has to read the device.
  const anew = `./accountMemory?${starts}`;
  return import(/* @vite-ignore */ anew);
}

test('the device keeps what the service has said, encrypted and for each account', async () => {
  const signature = { id: 's', content: 'Yours', aliases: [] as string[] } as SignatureRecord;
  remember('alice', { addresses: [main!, sales!] });
  remember('alice', { signatures: [signature] });
  const later = await restart();
  expect(later.recall('alice')).toEqual({
    addresses: [main, sales],
    signatures: [signature],
    formerAddresses: [],
  });
  expect(later.recall('bob')).toEqual({ formerAddresses: [] });
  expect(stored.getString('alice')).not.toMatch(/sales|Yours/);
});

test('the key of a deleted address can still be found, also if another window has seen the deletion', async () => {
  remember('alice', { addresses: [main!, sales!, news!] });
  remember('alice', { addresses: [main!, news!] });
  const other = await restart();
  // This answer lacks only news. Sales is already among the stored former addresses, and saving
  // joins both: [1] becomes [1, 2].
  other.remember('alice', { addresses: [main!] });
  await vi.waitFor(async () => {
    const { formerAddresses } = (await restart()).recall('alice');
    expect(formerAddresses.map(({ derivePath }) => derivePath)).toEqual([1, 2]);
  });
});

test('it goes with its account, but never to make room for other data', async () => {
  remember('alice', { addresses: [main!] });
  await restart();
  const { forgetWithAccounts, removeFromDeviceCaches } = await import('@/platform/deviceCache');
  forgetWithAccounts(accountMemory);
  // Only the first write fails, as on a full device.
  const store = vi.fn().mockImplementationOnce(() => {
    throw new Error('The device is full');
  });
  storeSurely(store);
  expect(recall('alice').addresses).toEqual([main]);
  // The answer was on its way to the device when the account left.
  remember('alice', { addresses: [main!, sales!] });
  // The save is still pending. Removing the account also drops the unsaved answer, so the save
  // finds nothing to write.
  removeFromDeviceCaches(['alice']);
  // Gives the pending save time to run. Without it the check could pass too early.
  await new Promise((resolve) => setTimeout(resolve, 0));
  expect([stored.getAllKeys(), recall('alice'), getSecureKeys()]).toEqual([[], { formerAddresses: [] }, []]);
});
