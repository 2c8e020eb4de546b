// Adds what an engine lacks of the web's standards, and fetches parts of the application when they are needed.
import 'expo';
import { writeBigIntsAsText } from './bigIntJson';

/** The first step of every start: keys, phrases and nonces come from the runtime's standard random values. */
export function installRandomSource(): void {
  // The browser has them.
}

/** What the libraries for keys expect of the runtime beyond that. */
export function prepareRuntime(): void {
  writeBigIntsAsText();
}
