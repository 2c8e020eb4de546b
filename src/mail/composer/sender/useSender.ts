/*
 * Follows the sender of one letter from opening to sending. Effects replace an outdated main
 * address, decide again when the profile or the address list changes, and look up what is still
 * missing. They change the form through functions of its latest state, so that a choice made in
 * between is kept. Before sending, settleSender gives either a change for the form or a doubt, and
 * confirmSender puts such a doubt to the user.
 */
import { useEffect, useState } from 'react';
import { useStore } from 'react-redux';
import type { SenderDoubt } from '@/mail/outbox/letterScreen';
import type { ComposerForm, FromOption } from '@/mail/outbox/types';
import { getDefaultSender, isSenderOpen } from '@/mail/outbox/writing/sender';
import type { ComposerRouteParams } from '@/mail/routeParams';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import type { StoreState } from '@/store/state';
import { useStableCallback } from '@/ui/hooks';
import { showInfoToast } from '@/ui/toasts';
import type { UpdateForm } from '../composerForm';
import { askAboutSender } from './askAboutSender';
import { findSender } from './findSender';
import { settleSender } from './settleSender';
import { chooseSender, decide, judge } from './undecided';

/**
 * Keeps the letter's sender right while the user's addresses become known. Nothing replaces a sender that the user has
 * chosen.
 */
export function useSender(params: ComposerRouteParams = {}, form: ComposerForm, updateForm: UpdateForm) {
  const store = useStore<StoreState>();
  const dispatch = useAppDispatch();
  // Both values serve to start the effects below; the decisions read the store again when they are
  // made.
  const user = useAppSelector((state) => state.user.data);
  const addresses = useAppSelector((state) => state.alias.data);

  // The user's profile may load, or change on another device, after the letter was opened.
  useEffect(() => {
    if (!user) return;
    const main = getDefaultSender(store.getState());
    updateForm((now) => {
      const { id, name, address } = now.selectedFrom;
      // Compared by id, because the address itself may have changed: a form with id 'u' and an old
      // name gets the new one, while a sender with id 'a' stays. An empty address counts as the
      // main one not loaded yet.
      const isMain = !address || id === main.id;
      const isCurrent = name === main.name && address === main.address;
      return isMain && !isCurrent ? { ...now, selectedFrom: main } : now;
    });
  }, [user, store, updateForm]);

  const decideAnew = useStableCallback(() => updateForm((now) => decide(now, params, store.getState())));
  // biome-ignore lint/correctness/useExhaustiveDependencies: decides again when more is known
  useEffect(decideAnew, [user, addresses, decideAnew]);

  const getForm = useStableCallback(() => form);
  const find = useStableCallback(async (isOver: () => boolean) => {
    // This object marks the state of the question: choosing or deciding a sender replaces it, so
    // an answer that comes later no longer matches and is dropped.
    const { undecided } = form;
    if (!undecided || !isSenderOpen(form)) return;
    const found = await dispatch(findSender(undecided, params));
    // The user may have chosen a sender meanwhile.
    if (isOver() || getForm().undecided !== undecided) return;
    // Compared once more, since a change may be queued that the rendered form doesn't show yet.
    updateForm((now) => (now.undecided === undecided ? { ...now, undecided: found } : now));
    decideAnew();
    // Only a sender stored with a draft is judged here; other doubts wait until the letter is
    // sent.
    const verdict = found.from && judge(found, params, store.getState());
    if (verdict?.is === 'doubtful' && verdict.isMissing) showInfoToast(verdict.reason);
  });
  useEffect(() => {
    let isOver = false;
    void find(() => isOver);
    return () => {
      isOver = true;
    };
  }, [find]);

  // The recipients of an answer to all stay undecided, so own addresses that become known later
  // are still removed.
  const choose = useStableCallback((sender: FromOption) => updateForm((now) => chooseSender(now, sender)));
  const [isAsking, setAsking] = useState(false);

  return {
    isAsking,
    chooseSender: choose,
    settleSender: (letter: ComposerForm) => dispatch(settleSender(letter, params)),
    /** Asks whether the letter may leave from this address, and chooses it then. */
    async confirmSender({ reason, sender }: SenderDoubt): Promise<boolean> {
      const isMain = sender.address === getDefaultSender(store.getState()).address;
      setAsking(true);
      const isConfirmed = await askAboutSender(reason, sender.address, isMain);
      setAsking(false);
      // After a refusal the form stays as it was, with its sender still open.
      if (isConfirmed) choose(sender);
      return isConfirmed;
    },
  };
}
