import { useEffect, useRef } from 'react';
import { useStore } from 'react-redux';
import type { ComposerForm, FromOption } from '@/mail/outbox/types';
import { getDefaultSender } from '@/mail/outbox/writing/sender';
import type { ComposerRouteParams } from '@/mail/routeParams';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import type { StoreState } from '@/store/state';
import { useStableCallback } from '@/ui/hooks';
import { showInfoToast } from '@/ui/toasts';
import type { UpdateForm } from '../composerForm';
import { askAboutSender } from './askAboutSender';
import { findSender, isNamedIn } from './findSender';
import { chooseSender, decide, hasOneAddress, judge } from './undecided';
import { useDrawing } from './useDrawing';

const UNREAD = 'It isn’t known yet which of your addresses this conversation uses.';

/**
 * Keeps the letter's sender right while the user's addresses become known. Nothing replaces a sender that the user has
 * chosen.
 */
export function useSender(params: ComposerRouteParams = {}, form: ComposerForm, updateForm: UpdateForm) {
  const store = useStore<StoreState>();
  const dispatch = useAppDispatch();
  const user = useAppSelector((state) => state.user.data);
  const addresses = useAppSelector((state) => state.alias.data);
  const awaitDrawing = useDrawing();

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

  const decideAnew = useStableCallback(() => updateForm((now) => decide(now, params, store.getState())));
  // biome-ignore lint/correctness/useExhaustiveDependencies: decides again when more is known
  useEffect(decideAnew, [user, addresses, decideAnew]);

  const getOpen = useStableCallback(() => {
    const { undecided } = form;
    return undecided?.from || undecided?.answered ? undecided : null;
  });
  const search = useRef<Promise<void>>(undefined);
  const find = useStableCallback(async () => {
    const open = getOpen();
    if (!open) return;
    const found = await dispatch(findSender(open, params));
    // The user may have chosen a sender meanwhile.
    updateForm((now) => (now.undecided === open ? { ...now, undecided: found } : now));
    decideAnew();
    await awaitDrawing();
  });
  const findOnce = useStableCallback(() => {
    search.current ??= find().finally(() => {
      search.current = undefined;
    });
    return search.current;
  });

  const isGone = useRef(false);
  // biome-ignore lint/correctness/useExhaustiveDependencies: only when the letter opens
  useEffect(() => {
    isGone.current = false;
    void findOnce().then(() => {
      const open = getOpen();
      const verdict = open?.from && !isGone.current ? judge(open, params, store.getState()) : null;
      if (verdict?.is === 'doubtful' && verdict.isMissing) showInfoToast(verdict.reason);
    });
    return () => {
      isGone.current = true;
    };
  }, [findOnce]);

  /** Whether the letter may leave from `sender`, though the user hasn't chosen it. */
  const isAllowed = async (reason: string | null, sender: FromOption): Promise<boolean> => {
    const state = store.getState();
    const isMain = sender.address === getDefaultSender(state).address;
    if (reason === null) {
      const answered = getOpen()?.answered;
      // Only the main address is ever an interim sender.
      if (!isMain || !answered || hasOneAddress(state)) return true;
      if (answered.addressId && (await dispatch(isNamedIn(answered, sender.address)))) return true;
    }
    return !isGone.current && askAboutSender(reason ?? UNREAD, sender.address, isMain);
  };

  return {
    chooseSender: useStableCallback((sender: FromOption) => updateForm((now) => chooseSender(now, sender))),
    /**
     * Called before the letter is sent. Resolves when the sender is in the form; to false if the user wants to change
     * something first.
     */
    settleSender: useStableCallback(async () => {
      await findOnce();
      await awaitDrawing();
      const open = getOpen();
      if (!open) return true;
      if (isGone.current) return false;
      const verdict = judge(open, params, store.getState());
      const reason = verdict.is === 'doubtful' ? verdict.reason : null;
      if (verdict.is !== 'decided' && !(await isAllowed(reason, verdict.sender))) return false;
      updateForm((now) => (getOpen() ? chooseSender(now, verdict.sender) : now));
      await awaitDrawing();
      return true;
    }),
  };
}
