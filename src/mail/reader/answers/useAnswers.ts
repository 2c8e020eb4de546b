/*
 * Turns a tap on reply or forward into a move to the composer. Both actions first check whether
 * the message can be answered now, then hand `open` a function that builds the composer's
 * parameters. `open` looks for a draft begun earlier and calls that function only if there is
 * none. The search is asynchronous, so store state is read again afterwards and the result is
 * dropped if the account or the screen has changed meanwhile.
 */
import { useNavigation } from '@react-navigation/native';
import { useMemo, useRef } from 'react';
import { useStore } from 'react-redux';
import { guardAccount } from '@/accounts/accountGuard';
import { listOwnAddresses } from '@/addresses/known/known';
import { analytics } from '@/analytics';
import { findMailboxByType } from '@/mail/folders/folderModel';
import { messageApi } from '@/mail/lists/messageApi';
import type { DraftReferenceAction, MessageRow } from '@/mail/records';
import type { ComposerRouteParams } from '@/mail/routeParams';
import { Paths } from '@/navigation/paths';
import type { StoreState } from '@/store/state';
import { useStableCallback } from '@/ui/hooks';
import { showErrorToast } from '@/ui/toasts';
import type { ActionTarget } from '../conversation/useActionTarget';
import type { EmailDetails } from '../message/displayRecord';
import { buildForwardParams, buildReplyParams } from './composerParams';
import { findBegunAnswer } from './openActionDraft';
import { collectReplyAddresses, type ReplyMode } from './replyRecipients';

/** Opens the composer with an answer to a message, or with the draft of one that was begun before. */
export function useAnswers(openDetails: EmailDetails | null) {
  const navigation = useNavigation();
  const store = useStore<StoreState>();
  const { getState } = store;
  // A ref changes at once, without a render, so a second tap during the search is ignored instead
  // of opening the composer twice.
  const isOpening = useRef(false);

  const open = async (
    target: ActionTarget,
    action: DraftReferenceAction,
    buildNew: () => ComposerRouteParams,
  ) => {
    if (isOpening.current) return;
    isOpening.current = true;
    // The guard must be taken before the wait: `isCurrent` compares against the account of the
    // moment of the tap.
    const account = guardAccount(getState);
    const begun = await findBegunAnswer(store, target.message, action);
    isOpening.current = false;
    if (!account.isCurrent() || !navigation.isFocused()) return;
    if (begun === 'unreadable') showErrorToast('Could not open the draft. Please try again.');
    else navigation.navigate(Paths.Composer, begun?.draft ?? buildNew());
  };

  /** The message may have been loaded while `findBegunAnswer` was running. */
  const readCached = ({ mailbox, id }: MessageRow) =>
    messageApi.endpoints.getMessage.select({ mailbox, id })(getState()).data;

  const describe = ({ message, full, isOpenMessage }: ActionTarget) => ({
    row: message,
    full: full ?? readCached(message),
    details: isOpenMessage ? openDetails : null,
  });

  const reply = useStableCallback((target: ActionTarget, mode: ReplyMode) => {
    // The open message is still sealed. One that could not be loaded can be answered.
    if (target.isOpenMessage && target.full && !openDetails) return;
    // This runs after the search and only when no begun draft was found, so reopening a draft logs
    // no reply.
    void open(target, mode, () => {
      const state = getState();
      const { mailbox, from } = target.message;
      // Its sender may have been deleted since, or may not be known yet.
      const isSent = mailbox === findMailboxByType(state.mailbox.data, 'sent')?.id;
      // For a message in the sent mailbox its sender counts as the user too, even if that address
      // is no longer listed. The answer then goes to the message's recipients and not back to the
      // user. An undefined entry is dropped by `collectReplyAddresses`.
      const addresses = [...listOwnAddresses(state), isSent ? from?.address : undefined];
      analytics.logEmailReply({ messageId: target.message.id, replyAll: mode === 'replyAll' });
      return buildReplyParams(describe(target), mode, collectReplyAddresses(addresses));
    });
  });

  const forward = useStableCallback((target: ActionTarget) => {
    // The list row serves when the full message isn't loaded, so an encrypted message gets this
    // explanation and not the general one below.
    const { encryptionType } = target.full ?? target.message;
    if (encryptionType === 'v2v' || encryptionType === 'password') {
      showErrorToast('Forwarding is not available for encrypted messages');
      return;
    }
    // Unlike a reply, a forward needs the full message at the moment of the tap; a copy that
    // arrives in the cache during the search isn't waited for.
    if (!target.full) {
      showErrorToast('Could not open forward composer. Please try again.');
      return;
    }
    void open(target, 'forward', () => {
      analytics.logEmailForward({ messageId: target.message.id });
      return buildForwardParams(describe(target));
    });
  });

  return useMemo(() => ({ reply, forward }), [reply, forward]);
}
