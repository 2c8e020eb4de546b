import { useEffect } from 'react';
import { useStore } from 'react-redux';
import { getOutbox } from '@/mail/outbox/getOutbox';
import { useAppSelector } from '@/store/hooks';
import type { StoreState } from '@/store/state';

/** Continues to save and send the letters of an account as soon as it is active. */
export function useOutbox(): void {
  const store = useStore<StoreState>();
  const userId = useAppSelector(({ user }) => user.activeUserId);
  useEffect(() => (userId ? getOutbox(store).lookAfterLetters() : undefined), [store, userId]);
}
