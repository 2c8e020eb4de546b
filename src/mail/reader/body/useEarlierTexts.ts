import { useState } from 'react';
import { useStore } from 'react-redux';
import { userSelectors } from '@/accounts/userSelectors';
import { escapePlainText } from '@/html/escapeHtml';
import { messageBodyCache } from '@/mail/bodies/messageBodyCache';
import { getShownHtml } from '@/mail/bodies/shownHtml';
import { getCachedMessages } from '@/mail/lists/cachedMail';
import type { StoreState } from '@/store/state';

/** A message nearly always answers one of the last before it. */
const MOST = 3;

function readEarlier(state: StoreState, mailboxId: string, messageId: string): readonly string[] {
  const own = getCachedMessages(state).find(
    ({ mailbox, id }) => mailbox === mailboxId && String(id) === messageId,
  );
  if (!own) return [];
  return messageBodyCache
    .getEarlier(userSelectors.getMailOwnerId(state), own, MOST)
    .map((message) => getShownHtml(message) || escapePlainText(message.text ?? ''));
}

/**
 * Returns a function that reads the earlier messages of the thread from the device's cache, once. Messages that are
 * cached later are ignored, so that no text folds away while it is being read.
 */
export function useEarlierTexts(mailboxId: string, messageId: string): () => readonly string[] {
  const { getState } = useStore<StoreState>();
  const [getEarlier] = useState(() => {
    let texts: readonly string[] | undefined;
    return () => {
      texts ??= readEarlier(getState(), mailboxId, messageId);
      return texts;
    };
  });
  return getEarlier;
}
