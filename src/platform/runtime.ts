// Adds web standards that an engine lacks, and loads parts of the application when they are needed.
import 'expo';
import { writeBigIntsAsText } from './bigIntJson';
import { loadSimulation } from './simulation';
import { pressChoicesBySpaceKey } from './spaceKey';
import { offerDevice } from './vorlixDevice';

/** Must run first: keys, phrases and nonces are made with `crypto.getRandomValues`. */
export function installRandomSource(): void {
  // Browsers have it.
}

/** Prepares everything else that libraries and screens expect of the runtime. */
export function prepareRuntime(): void {
  writeBigIntsAsText();
  pressChoicesBySpaceKey();
  if (process.env.EXPO_PUBLIC_LOCAL_SERVICE === '1') offerDevice(() => loadSimulation());
  // The browser would otherwise submit a form on Enter, and load the page again.
  document.addEventListener('submit', (event) => event.preventDefault());
}

/**
 * Frames may load only this address and those below it. When a frame tries to navigate elsewhere, the browser stops it
 * before any request.
 */
export function allowFrame(url: string): void {
  const policy = document.createElement('meta');
  policy.httpEquiv = 'Content-Security-Policy';
  policy.content = `frame-src ${url} ${url}/`;
  document.head.append(policy);
}
