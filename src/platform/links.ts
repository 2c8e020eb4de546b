import { createSignal } from './signal';
import { addToDevice } from './vorlixDevice';

const LEAVES_THE_APPLICATION = /^(https?|mailto|tel|sms):/i;

/** Wrapped in an object, so that the same address counts as new when it arrives again. */
const arrived = createSignal<{ url: string } | null>(null);
if (process.env.EXPO_PUBLIC_LOCAL_SERVICE === '1') {
  addToDevice({ openLink: (url) => arrived.set({ url }) });
}

/** Opens an address in the device's application for it. Rejects when there is none. */
export async function openUrl(url: string): Promise<void> {
  if (!LEAVES_THE_APPLICATION.test(url)) throw new Error('No application opens this address');
  window.open(url, '_blank', 'noopener');
}

/** The address that started the application. Null when it was started otherwise. */
export async function getInitialUrl(): Promise<string | null> {
  return typeof location === 'undefined' ? null : location.href;
}

/** Called for every address that is opened in the running application. Returns the removal of the listener. */
export const onUrl = (listener: (url: string) => void): (() => void) =>
  arrived.listen((link) => {
    if (link) listener(link.url);
  });
