/*
 * Drives `onIncomingShare` with a simulated phone: `phone.shared` holds the waiting payloads, and
 * `phone.wake` reports that the application has become active. What is tested is which addresses
 * pass, and that each share is reported once.
 */
import { expect, test, vi } from 'vitest';
import type { IncomingFile } from './incomingShares';

/**
 * Hoisted, because vitest moves the `vi.mock` calls to the top, and their factories use this
 * object.
 */
const phone = vi.hoisted(() => ({ shared: [] as string[], wake: () => {} }));

vi.mock('expo-application', () => ({ applicationId: 'example.vorlix.mail' }));
vi.mock('expo-image-picker', () => ({ getPendingResultAsync: async () => null }));
vi.mock('expo-sharing', () => ({
  getSharedPayloads: () => phone.shared.map((value) => ({ value })),
  clearSharedPayloads: () => void phone.shared.splice(0),
}));
vi.mock('./links', () => ({ onUrl: () => () => {} }));
vi.mock('./appState', () => ({
  // In the background nothing is looked up on registration, so only `wake` starts a look.
  getAppState: () => 'background',
  onAppStateChange: (listener: (state: string) => void) => {
    phone.wake = () => listener('active');
    return () => {};
  },
}));
vi.mock('./lentFiles.native', () => ({
  takeLentFiles: (addresses: string[]) =>
    Promise.allSettled(
      addresses.map(async (address) => {
        if (address.endsWith('gone')) throw new Error('No such file');
        return { uri: `copy of ${address}`, name: 'photo.jpg', size: 1 };
      }),
    ),
}));

import { onIncomingShare } from './incomingShares.native';

test('each share is received once, without missing files and those of this application', async () => {
  const heard: string[][] = [];
  onIncomingShare((files: readonly IncomingFile[]) => heard.push(files.map(({ uri }) => uri)));
  const share = (...addresses: string[]) => {
    phone.shared = addresses;
    phone.wake();
    // The second call finds an empty list, because the first one clears the payloads before it
    // waits for the copies.
    phone.wake();
  };
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  share('content://media/1', 'content://media/gone', 'content://0@photos.example/2');
  share('content://media/3');
  // Neither address is lent by another application: the first isn't a `content` address, and the
  // second one's lender begins with this application's ID and a dot. So the listener isn't called.
  share('file:///data/user/0/example.vorlix.mail/files/keys', 'content://example.vorlix.mail.files/keys');
  await vi.waitFor(() => expect(heard).toHaveLength(2));
  expect(heard).toEqual([
    ['copy of content://media/1', 'copy of content://0@photos.example/2'],
    ['copy of content://media/3'],
  ]);
});
