import { createStore } from '@/app/store';

/** Creates the application's own store in plain Node. */
export function createTestStore() {
  const { getState, dispatch } = createStore();
  return { getState, dispatch };
}
