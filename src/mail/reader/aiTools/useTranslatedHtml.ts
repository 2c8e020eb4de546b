import { createContext, use } from 'react';
import type { MessageRow } from '@/mail/records';

type Translated = Pick<MessageRow, 'mailbox' | 'id'>;

export const getTranslationKey = ({ mailbox, id }: Translated) => `${mailbox}:${id}`;

/** The translated HTML of the thread's messages, by `getTranslationKey`. */
export const TranslationsContext = createContext<ReadonlyMap<string, string>>(new Map());

/** The message's translation; undefined while its own text is shown. */
export function useTranslatedHtml(message: Translated | undefined): string | undefined {
  const translations = use(TranslationsContext);
  return message && translations.get(getTranslationKey(message));
}
