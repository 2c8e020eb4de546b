import { useEffect } from 'react';
import { useStore } from 'react-redux';
import type { StoreState } from '@/store/state';
import { lockAfterAbsence } from './absence';

/** Runs once, for as long as the application does. */
export function useAppLock(): void {
  const store = useStore<StoreState>();
  useEffect(() => lockAfterAbsence(store), [store]);
}
