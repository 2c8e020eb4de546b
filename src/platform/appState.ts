import { createSignal } from './signal';
import { addToDevice } from './vorlixDevice';

/** "inactive" is the moment between the two others, such as a call or the overview of applications. */
export type AppState = 'active' | 'inactive' | 'background';

const readPage = (): AppState =>
  typeof document !== 'undefined' && document.visibilityState === 'hidden' ? 'background' : 'active';

const state = createSignal(readPage());

if (typeof document !== 'undefined') {
  document.addEventListener('visibilitychange', () => state.set(readPage()));
  // Leaving the page makes all its requests fail. In the background the application doesn't report that.
  window.addEventListener('pagehide', () => state.set('background'));
  window.addEventListener('pageshow', () => state.set(readPage()));
}
if (process.env.EXPO_PUBLIC_LOCAL_SERVICE === '1') addToDevice({ setAppState: state.set });

export const getAppState = (): AppState => state.get();

/** Returns the removal of the listener. */
export const onAppStateChange = (listener: (state: AppState) => void): (() => void) => state.listen(listener);
