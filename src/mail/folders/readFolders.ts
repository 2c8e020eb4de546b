/*
 * Builds the reader for folder lists; `id` alone is named as required, and texts and numbers have
 * fallbacks.
 */
import { flag, listOf, number, or, record, text } from '@/mail/records/readers';
import type { MailboxRecord } from './types';

export const readFolders = listOf(
  record<MailboxRecord>(
    {
      id: text,
      name: or(text, ''),
      path: or(text, ''),
      total: or(number, 0),
      unseen: or(number, 0),
      isOwn: flag,
    },
    ['id'],
  ),
);
