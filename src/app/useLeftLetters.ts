import { useEffect } from 'react';
import { useStore } from 'react-redux';
import { storeLeftLetters } from '@/mail/composer/letter/leftLetters';
import { useAppSelector } from '@/store/hooks';
import type { StoreState } from '@/store/state';

/** Whatever an account was writing when the application was killed is stored once the account is open again. */
export function useLeftLetters(): void {
  const store = useStore<StoreState>();
  const userId = useAppSelector(({ user }) => user.activeUserId);
  useEffect(() => (userId ? storeLeftLetters(store) : undefined), [store, userId]);
}
