import { createStore } from '@/app/store';

/** The application's own store, new for each test, in plain Node. */
export function createTestStore() {
  const { getState, dispatch } = createStore();
  return { getState, dispatch };
}
