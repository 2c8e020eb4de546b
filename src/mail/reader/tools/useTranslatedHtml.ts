import { createContext, use } from 'react';
import type { MessageRow } from '@/mail/records';

export type Translated = Pick<MessageRow, 'mailbox' | 'id'>;

export const getTranslationKey = ({ mailbox, id }: Translated) => `${mailbox}:${id}`;

/** Messages of the open thread that are shown in another language, by their keys. */
export const TranslationsContext = createContext<ReadonlyMap<string, string>>(new Map());

/** In place of the message's own text; undefined while that is shown. */
export function useTranslatedHtml(message: Translated | undefined): string | undefined {
  const translations = use(TranslationsContext);
  return message && translations.get(getTranslationKey(message));
}
