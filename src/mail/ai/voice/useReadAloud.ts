/*
 * Turns a mail message into speech and hands the base64 audio to the player through React state.
 * Each call of `listen` first withdraws interest in the call before it through the `forget` ref,
 * and leaving the screen does the same. The request itself goes on, but its answer is dropped when
 * it comes.
 */
import { useEffect, useRef, useState } from 'react';
import { guardAccount } from '@/accounts/accountGuard';
import { analytics } from '@/analytics';
import type { MessageRow } from '@/mail/records';
import { runWhenIdle } from '@/platform/idle';
import { useStableCallback } from '@/ui/hooks';
import { dismissToast, showErrorToast, showProcessingToast } from '@/ui/toasts';
import { ENCRYPTED_REFUSAL } from '../privacy';
import { removeFormerSpokenFiles } from './spokenFiles';
import { useSendTextToVoiceoverMutation } from './voiceApi';

const SILENT_WAIT_MS = 3000;

type ReadMessage = Pick<MessageRow, 'mailbox' | 'id' | 'encryptionType'>;

/** Reads messages aloud. Only the speech that was asked for last is played, and only while this screen is there. */
export function useReadAloud() {
  const [speak] = useSendTextToVoiceoverMutation();
  const [speech, setSpeech] = useState<string | null>(null);
  /** Stops waiting for the speech that was asked for last. */
  const forget = useRef(() => {});
  useEffect(() => () => forget.current(), []);
  useEffect(() => runWhenIdle(() => void removeFormerSpokenFiles()), []);

  const listen = useStableCallback(async (message: ReadMessage, isCounted: boolean) => {
    const { mailbox, id, encryptionType } = message;
    if (encryptionType) return showErrorToast(ENCRYPTED_REFUSAL);
    // Comes after the refusal above, so a press on an encrypted message leaves the speech that is
    // playing alone.
    forget.current();
    setSpeech(null);
    if (isCounted) analytics.logTextToVoiceUsed();
    const account = guardAccount();
    let toast: number | undefined;
    // Quick answers show no toast: one after 2 seconds clears the timer, one after 5 finds the
    // toast up and dismisses it.
    let isAwaited = true;
    const timer = setTimeout(() => {
      toast = showProcessingToast('Processing text, please wait', 'text-to-voice');
    }, SILENT_WAIT_MS);
    const settle = () => {
      isAwaited = false;
      clearTimeout(timer);
      if (toast !== undefined) dismissToast(toast);
    };
    forget.current = settle;
    const { data } = await speak({ mailbox, message: id });
    // A later call or the unmount has already settled this one, including its toast.
    if (!isAwaited) return;
    settle();
    // The account may have changed during the request. Its speech is then dropped silently.
    if (!account.isCurrent()) return;
    if (data) setSpeech(data);
    else showErrorToast('Failed to generate audio');
  });

  return {
    listen,
    /** For `PlayerBar`. */
    player: { base64: speech, visible: speech !== null, onClose: useStableCallback(() => setSpeech(null)) },
  };
}
