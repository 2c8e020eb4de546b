import { useEffect, useRef } from 'react';
import { useStore } from 'react-redux';
import type { ComposerRouteParams } from '@/mail/routeParams';
import { useAppSelector } from '@/store/hooks';
import type { StoreState } from '@/store/state';
import type { UpdateForm } from '../composerForm';
import { getDefaultSender } from '../letter';
import { findReplyFromAlias } from './fromOptions';

/** Fills in who writes, as soon as that is known. */
export function useSender({ mode, data }: ComposerRouteParams = {}, updateForm: UpdateForm): void {
  const store = useStore<StoreState>();
  const user = useAppSelector((state) => state.user.data);
  const aliases = useAppSelector((state) => state.alias.data);

  // A letter may be begun before anything is known of its writer, who may also get another name or address meanwhile.
  useEffect(() => {
    if (!user) return;
    const main = getDefaultSender(store.getState());
    updateForm((now) => {
      const { id, name, address } = now.selectedFrom;
      const isMain = !address || id === main.id;
      const isCurrent = name === main.name && address === main.address;
      return isMain && !isCurrent ? { ...now, selectedFrom: main } : now;
    });
  }, [user, store, updateForm]);

  // An answer leaves from the alias that was written to; once, since the user may choose another.
  const isSettled = useRef(mode === undefined || mode === 'new' || mode === 'draft');
  useEffect(() => {
    if (isSettled.current || aliases.length === 0) return;
    isSettled.current = true;
    const selectedFrom = findReplyFromAlias(aliases, data?.replyFromAddressId);
    if (selectedFrom) updateForm((now) => ({ ...now, selectedFrom }));
  }, [aliases, data, updateForm]);
}
