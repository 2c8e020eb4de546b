// Adds what an engine lacks of the web's standards, and fetches parts of the application when they are needed.
import 'expo';
import { writeBigIntsAsText } from './bigIntJson';
import { loadSimulation } from './simulation';
import { pressChoicesBySpaceKey } from './spaceKey';
import { offerDevice } from './vorlixDevice';

/** The first step of every start: keys, phrases and nonces come from the runtime's standard random values. */
export function installRandomSource(): void {
  // The browser has them.
}

/** What libraries and screens expect of the runtime beyond that. */
export function prepareRuntime(): void {
  writeBigIntsAsText();
  pressChoicesBySpaceKey();
  if (process.env.EXPO_PUBLIC_LOCAL_SERVICE === '1') offerDevice(() => loadSimulation());
  // Enter in a form's field would send the form to nowhere, and load the page anew.
  document.addEventListener('submit', (event) => event.preventDefault());
}

/**
 * No frame of the application shows any address but this one and those below it, not even a frame that sends itself
 * there: the browser stops it before anything is asked for.
 */
export function allowFrame(url: string): void {
  const policy = document.createElement('meta');
  policy.httpEquiv = 'Content-Security-Policy';
  policy.content = `frame-src ${url} ${url}/`;
  document.head.append(policy);
}
