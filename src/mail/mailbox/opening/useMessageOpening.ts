/*
 * Turns a press on a row into navigation, with a sheet in between when the message is sealed or
 * expired. `press` chooses between the draft and the message path, and the gate decides which
 * sheet appears, if any. The item a sheet asks about is kept in `sealed`, where the password
 * handlers find it once the user has answered. Since these paths wait for sheets or requests, each
 * takes a check from `watchTap` and gives up if the user has moved on. Losing focus or unmounting
 * closes the sheets.
 */
import { useNavigation } from '@react-navigation/native';
import { useEffect, useMemo, useRef, useState } from 'react';
import { useStore } from 'react-redux';
import { guardAccount } from '@/accounts/accountGuard';
import { userActions } from '@/accounts/authSlice';
import { userSelectors } from '@/accounts/userSelectors';
import { isMailboxType } from '@/mail/folders/folderModel';
import { prefetchMessage, toMessageRequest } from '@/mail/lists/prefetch/bodyPrefetch';
import { getOutbox } from '@/mail/outbox/getOutbox';
import type { ReaderRouteParams } from '@/mail/routeParams';
import {
  ContentGoneError,
  proveSenderPassword,
  type SecureV2VPasswordBottomSheetHandle,
} from '@/mail/sealed';
import { Paths } from '@/navigation/paths';
import { useAppDispatch } from '@/store/hooks';
import type { StoreState } from '@/store/state';
import { useStableCallback } from '@/ui/hooks';
import { dismissSheet, mountSheets, presentSheet, SheetName } from '@/ui/sheets';
import { showErrorToast } from '@/ui/toasts';
import type { ListActions } from '../actions/listActions';
import type { ListOnScreen } from '../actions/types';
import { type EmailListItem, getRowKey, type RowKey } from '../rows/emailListItem';
import { markWhenIdle } from './markWhenIdle';
import { getMessageGate, getReaderParams } from './messageGate';

const DRAFT_FAILURE = 'Could not open draft. Please try again.';

/**
 * Opens the tapped row: the message in the reader, or a draft in the composer. For a sealed message it first asks for
 * the password or proof. `screen` and `actions` must stay the same objects for the life of the screen; `press` and
 * `pressIn` then do, too.
 */
export function useMessageOpening(screen: ListOnScreen, actions: ListActions) {
  const navigation = useNavigation();
  const dispatch = useAppDispatch();
  const store = useStore<StoreState>();
  const { getState } = store;
  const v2vSheet = useRef<SecureV2VPasswordBottomSheetHandle>(null);
  /** The sealed message that the open sheet asks about. */
  const sealed = useRef<EmailListItem>(undefined);
  // State, because the sheet renders its hint, whereas `sealed` is read only by handlers. It is
  // not cleared on closing, so the hint remains until another password message replaces it.
  const [passwordItem, setPasswordItem] = useState<EmailListItem>();
  // Counts opened drafts, opened messages and password submissions together, so that any of them
  // supersedes the one before.
  const taps = useRef(0);

  const forgetSealed = useStableCallback(() => {
    sealed.current = undefined;
  });
  /** Resolves when the sheets have closed. What they report as they close must not count for the next message. */
  const closeSheets = useStableCallback(async () => {
    forgetSealed();
    await Promise.all([v2vSheet.current?.dismiss(), dismissSheet(SheetName.Password)]);
  });

  /** Returns a function that tells whether this is still the user's last tap. */
  const watchTap = () => {
    // If row A takes number 1 and row B is tapped while A still waits, the counter stands at 2 and
    // A's check returns false. A change of account or a loss of focus has the same effect.
    taps.current += 1;
    const tap = taps.current;
    const account = guardAccount(getState);
    return () => tap === taps.current && account.isCurrent() && navigation.isFocused();
  };

  const openDraft = async (item: EmailListItem) => {
    const isAwaited = watchTap();
    const opened = await getOutbox(store).openDraft({ mailbox: item.mailboxId, id: item.id });
    // A draft that is being sent opens nothing and shows no error.
    if (!isAwaited() || opened === 'sending') return;
    // An empty composer would look as if the draft were lost.
    if ('error' in opened) showErrorToast(DRAFT_FAILURE);
    else navigation.navigate(Paths.Composer, opened.params);
  };

  const openMessage = async (item: EmailListItem) => {
    const isAwaited = watchTap();
    const gate = getMessageGate(item);
    // Has to come before `sealed` is set below, because closing the sheets clears it.
    await closeSheets();
    // Only gated messages need the sheets, so a plain message does not wait for them.
    if (gate !== 'none') await mountSheets();
    // Both waits above can outlast the user's interest, so nothing is shown or opened before this
    // check.
    if (!isAwaited()) return;
    if (gate === 'none') {
      navigation.navigate(Paths.Reader, getReaderParams(item));
    } else if (gate === 'expired') {
      void presentSheet(SheetName.ExpiredMessage);
    } else {
      sealed.current = item;
      if (gate === 'password') setPasswordItem(item);
      if (gate === 'password') void presentSheet(SheetName.Password);
      else v2vSheet.current?.present();
    }
    markWhenIdle(() => actions.markRead(getRowKey(item)));
  };

  const press = useStableCallback((key: RowKey) => {
    const isSelecting = screen.getSelection().length > 0;
    // During a selection a tap only toggles the row, even if its item can no longer be found.
    if (isSelecting) return actions.toggleSelection(key);
    const item = screen.getItem(key);
    if (!item || screen.isTapGuarded()) return;
    void (isMailboxType(getState().mailbox.selected, 'drafts') ? openDraft(item) : openMessage(item));
  });

  /** Requests the body as soon as the finger goes down. */
  const pressIn = useStableCallback((key: RowKey) => {
    const { mailbox } = getState();
    const userId = userSelectors.getMailOwnerId(getState());
    // No message opens from a tap during a selection, so there is nothing to fetch ahead. Without
    // an owner id the fetch could not be assigned to a mailbox owner.
    if (!userId || screen.getSelection().length > 0) return;
    const request = toMessageRequest(screen.getItem(key), isMailboxType(mailbox.selected, 'drafts'));
    if (request) void dispatch(prefetchMessage(request, userId));
  });

  // Passes no thread, so an unlocked message opens by itself even if its thread has several
  // messages. An empty proof leaves just the two ids.
  const openUnlocked = (item: EmailListItem, proof: Partial<ReaderRouteParams>) =>
    navigation.navigate(Paths.Reader, { emailId: item.id, mailboxId: item.mailboxId, ...proof });

  const onAccountPassword = useStableCallback((password: string) => {
    const item = sealed.current;
    // Cleared before navigating, so a repeated report finds no item and opens nothing.
    forgetSealed();
    if (!item) return;
    dispatch(userActions.setPassword(password));
    actions.markRead(getRowKey(item));
    openUnlocked(item, { v2vUnlocked: true });
  });

  const onPasswordSubmit = useStableCallback(async (password: string) => {
    const item = sealed.current;
    if (!item) return;
    // Submitting counts as a tap. A row tapped during the check therefore wins over its result.
    const isAwaited = watchTap();
    const { key } = item.encryptedContent ?? {};
    // A rejection becomes a value here, so `failure` is undefined when the password is right.
    const failure = await dispatch(proveSenderPassword(key, password)).catch((error: Error) => error);
    const isGone = failure instanceof ContentGoneError;
    // Rethrown for the password form, which shows the message under its field and keeps what was
    // typed. Content that is gone passes on, as another password would not help.
    if (failure && !isGone) throw failure;
    // The sheet may have been closed or given to another message during the check.
    if (sealed.current !== item || !isAwaited()) return;
    if (!isGone) actions.markRead(getRowKey(item));
    await closeSheets();
    // `closeSheets` has cleared `sealed` by now, so only the tap can be checked again after this
    // wait.
    if (!isAwaited()) return;
    // The reader asks for the message itself, and says what has become of it.
    openUnlocked(item, isGone ? {} : { passwordEncryption: { password, key } });
  });
  const onPasswordClose = useStableCallback(() => {
    forgetSealed();
    void dismissSheet(SheetName.Password);
  });

  useEffect(() => {
    // Runs on blur and again on unmount, since a screen can go away without a blur. Opening the
    // reader also takes this path.
    const leave = () => {
      void closeSheets();
      void dismissSheet(SheetName.ExpiredMessage);
    };
    const stopListening = navigation.addListener('blur', leave);
    return () => {
      stopListening();
      leave();
    };
  }, [navigation, closeSheets]);

  // Stays the same object until another password message is chosen, provided the callbacks are
  // stable.
  const sheets = useMemo(
    () => ({
      v2v: { ref: v2vSheet, onPasswordVerified: onAccountPassword, onCancel: forgetSealed },
      selectedPasswordHint: passwordItem?.encryptedContent?.hint,
      passwordEmailId: passwordItem && getRowKey(passwordItem),
      onPasswordClose,
      onPasswordSubmit,
      onExpiredMessageClose: () => void dismissSheet(SheetName.ExpiredMessage),
    }),
    [passwordItem, onAccountPassword, forgetSealed, onPasswordClose, onPasswordSubmit],
  );
  return { press, pressIn, sheets };
}

export type MessageOpening = ReturnType<typeof useMessageOpening>;
