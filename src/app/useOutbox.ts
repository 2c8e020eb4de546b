import { useEffect } from 'react';
import { useStore } from 'react-redux';
import { getOutbox } from '@/mail/outbox/getOutbox';
import { useAppSelector } from '@/store/hooks';
import type { StoreState } from '@/store/state';

/** Whatever an account has written and not sent or stored yet goes on as soon as the account is on screen. */
export function useOutbox(): void {
  const store = useStore<StoreState>();
  const userId = useAppSelector(({ user }) => user.activeUserId);
  useEffect(() => (userId ? getOutbox(store).lookAfterLetters() : undefined), [store, userId]);
}
