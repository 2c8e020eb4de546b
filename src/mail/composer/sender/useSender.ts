import { useEffect, useRef, useState } from 'react';
import { useStore } from 'react-redux';
import type { ComposerForm, FromOption } from '@/mail/outbox/types';
import { getDefaultSender } from '@/mail/outbox/writing/sender';
import type { ComposerRouteParams } from '@/mail/routeParams';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import type { StoreState } from '@/store/state';
import { useStableCallback } from '@/ui/hooks';
import { showInfoToast } from '@/ui/toasts';
import { changeRecipients, type UpdateForm } from '../composerForm';
import { askAboutSender, describeMissingSender } from './askAboutSender';
import { findSender, getWantedSender, matchSender, type SenderFinding } from './findSender';

/**
 * Removes the user's own address from the recipients of an answer to all. It was added if this device didn't know the
 * address when the answer was opened.
 */
const withoutRecipient = (form: ComposerForm, own: string): ComposerForm =>
  (['to', 'cc'] as const).reduce(
    (now, field) =>
      changeRecipients(
        now,
        field,
        now[field].filter(({ address }) => address !== own),
      ),
    form,
  );

/**
 * Sets the letter's sender. If the letter should be sent from another address than the main one, that address is filled
 * in as soon as it is found. If it can't be found, Send asks before using the main one.
 */
export function useSender(params: ComposerRouteParams = {}, updateForm: UpdateForm) {
  const store = useStore<StoreState>();
  const dispatch = useAppDispatch();
  const user = useAppSelector((state) => state.user.data);
  const addresses = useAppSelector((state) => state.alias.data);

  // The user's profile may load, or change on another device, after the letter was opened.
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

  const [wanted] = useState(() => getWantedSender(params));
  /** True once the sender is decided. The search must not replace a sender that the user has chosen. */
  const isSettled = useRef(wanted === null);
  const isGone = useRef(false);
  const search = useRef<Promise<SenderFinding>>(undefined);

  const take = useStableCallback((finding: SenderFinding | undefined) => {
    if (isSettled.current || finding?.kind !== 'found') return;
    isSettled.current = true;
    const { sender } = finding;
    if (!sender) return;
    updateForm((now) => {
      const form = { ...now, selectedFrom: sender };
      return params.mode === 'replyAll' ? withoutRecipient(form, sender.address) : form;
    });
  });

  useEffect(() => {
    if (wanted) take(matchSender(wanted, user?.address, addresses));
  }, [wanted, user, addresses, take]);

  const find = useStableCallback(async () => {
    if (!wanted || isSettled.current) return;
    search.current ??= dispatch(findSender(wanted));
    const finding = await search.current;
    if (isGone.current) return;
    take(finding);
    // The service could not be reached, so Send searches again.
    if (finding.kind === 'missing' && !finding.isCertain) search.current = undefined;
    return finding;
  });

  useEffect(() => {
    isGone.current = false;
    void find().then((finding) => {
      const isDeleted = finding?.kind === 'missing' && finding.isCertain && !isSettled.current;
      if (isDeleted && wanted && 'address' in wanted) showInfoToast(describeMissingSender(wanted));
    });
    return () => {
      isGone.current = true;
    };
  }, [find, wanted]);

  return {
    chooseSender: useStableCallback((selectedFrom: FromOption) => {
      isSettled.current = true;
      updateForm((now) => ({ ...now, selectedFrom }));
    }),
    /**
     * Called before the letter is sent. Resolves to false if the user doesn't want to send it from the main address.
     */
    settleSender: useStableCallback(async () => {
      await find();
      if (isSettled.current || !wanted) return true;
      if (isGone.current) return false;
      isSettled.current = await askAboutSender(wanted, getDefaultSender(store.getState()).address);
      return isSettled.current;
    }),
  };
}
