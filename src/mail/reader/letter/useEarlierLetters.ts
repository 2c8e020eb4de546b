import { useState } from 'react';
import { useStore } from 'react-redux';
import { prepareMobileMessageHtml } from '@/mail/quotes/quotedMessage';
import type { StoreState } from '@/store/state';
import { getCachedMessages } from '../../lists/cachedMessages';
import { escapePlainText } from '../message/displayRecord';

/** A letter nearly always answers the last one that came before it. */
const MOST = 3;

/**
 * Letters of the same thread that were read before this one opened, the last one first. What comes later is not among them:
 * nothing folds under somebody's eyes.
 */
export function useEarlierLetters(mailboxId: string, messageId: string): readonly string[] {
  const { getState } = useStore<StoreState>();
  const [letters] = useState(() => {
    const messages = getCachedMessages(getState());
    const own = messages.find(({ mailbox, id }) => mailbox === mailboxId && String(id) === messageId);
    if (!own?.thread) return [];
    return messages
      .filter(
        ({ thread, date, encryptionType }) => thread === own.thread && date < own.date && !encryptionType,
      )
      .sort((a, b) => (a.date < b.date ? 1 : -1))
      .slice(0, MOST)
      .map(({ html, text }) => prepareMobileMessageHtml(html) || escapePlainText(text ?? ''));
  });
  return letters;
}
