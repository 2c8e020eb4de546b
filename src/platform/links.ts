import { createSignal } from './signal';
import { addToDevice } from './vorlixDevice';

const LEAVES_THE_APPLICATION = /^(https?|mailto|tel|sms):/i;

/** Wrapped, so that the same address can arrive twice. */
const arrived = createSignal<{ url: string } | null>(null);
if (process.env.EXPO_PUBLIC_LOCAL_SERVICE === '1') {
  addToDevice({ openLink: (url) => arrived.set({ url }) });
}

/** Hands an address to whatever opens it on the device. Rejects when nothing does. */
export async function openUrl(url: string): Promise<void> {
  if (!LEAVES_THE_APPLICATION.test(url)) throw new Error('No application opens this address');
  window.open(url, '_blank', 'noopener');
}

/** The address that started the application; null when something else did. */
export async function getInitialUrl(): Promise<string | null> {
  return typeof location === 'undefined' ? null : location.href;
}

/** Hears every address opened in the running application. Returns the removal of the listener. */
export const onUrl = (listener: (url: string) => void): (() => void) =>
  arrived.listen((link) => {
    if (link) listener(link.url);
  });
