/*
 * Holds the translations of a thread and drives two sheets. `translate` makes a message the
 * subject and opens the translation sheet; the sheet reports finished HTML to
 * `onTranslateComplete`, which stores it under the message's key, and `onShowOriginal` removes it
 * again. The language sheet opens from the translation sheet and sets one side, `from` or `to`.
 * Translations live in component state, so they are gone when the component unmounts.
 */
import { useEffect, useRef, useState } from 'react';
import type { LanguageSide } from '@/mail/ai';
import { type TranslateLanguage, useGetTranslateLanguagesQuery } from '@/mail/ai/aiApi';
import { ENCRYPTED_REFUSAL } from '@/mail/ai/privacy';
import type { MessageRow } from '@/mail/records';
import { useStableCallback } from '@/ui/hooks';
import type { BottomSheetHandle } from '@/ui/sheets';
import { showErrorToast } from '@/ui/toasts';
import { joinTranslation } from './joinTranslation';
import { getTranslationKey } from './useTranslatedHtml';

/**
 * `html` is the text as it was when the translation was requested; the untranslated quote is later
 * taken from it.
 */
interface TranslationSubject {
  message: Pick<MessageRow, 'mailbox' | 'id' | 'encryptionType'>;
  html: string;
}

/**
 * One shared array, so the fallback keeps its identity between renders.
 */
const NO_LANGUAGES: readonly TranslateLanguage[] = [];

/** The translations of the open thread's messages, and the sheets for them. */
export function useTranslations() {
  const translateSheet = useRef<BottomSheetHandle>(null);
  const languageSheet = useRef<BottomSheetHandle>(null);
  const [subject, setSubject] = useState<TranslationSubject | null>(null);
  /** When a translation arrives, the sheet may already be open for another message. */
  const newest = useRef<TranslationSubject>(undefined);
  const [translations, setTranslations] = useState<ReadonlyMap<string, string>>(() => new Map());
  const [side, setSide] = useState<LanguageSide>('from');
  const [from, setFrom] = useState<TranslateLanguage | null>(null);
  const [chosenTo, setTo] = useState<TranslateLanguage | null>(null);

  // Nothing is loaded until the first message is to be translated.
  const { data, error, refetch } = useGetTranslateLanguagesQuery(undefined, { skip: subject === null });
  const languages = data?.result ?? NO_LANGUAGES;
  // Without a choice the target is English, or null while the list is empty. Selecting null for
  // this side therefore leads back to English.
  const to = chosenTo ?? languages.find(({ lang }) => lang === 'en') ?? null;
  useEffect(() => {
    if (error) console.error('Failed to load translate languages:', error);
  }, [error]);

  /** Loads the languages again after a failure, for example without a network. */
  const loadAgain = useStableCallback(async () => {
    // The toast appears only if the second attempt fails as well.
    if (error && (await refetch()).error) showErrorToast('Something went wrong, please try again later');
  });
  const close = useStableCallback(() => void translateSheet.current?.dismiss());
  const set = (message: TranslationSubject['message'], html: string | null) =>
    setTranslations((now) => {
      // The map is copied because React compares by identity: changing it in place would not show
      // the translation. Starting from `now` keeps a translation that was stored just before.
      const next = new Map(now);
      if (html === null) next.delete(getTranslationKey(message));
      else next.set(getTranslationKey(message), html);
      return next;
    });

  return {
    translations,
    translate: useStableCallback((next: TranslationSubject) => {
      // Refused before anything changes, so an earlier subject stays as it is.
      if (next.message.encryptionType) return showErrorToast(ENCRYPTED_REFUSAL);
      // The ref changes at once, the state only with the next render.
      newest.current = next;
      setSubject(next);
      if (error) void refetch();
      void translateSheet.current?.present();
    }),
    /** For `TranslateBottomSheet`. */
    translation: {
      ref: translateSheet,
      fromLanguage: from,
      toLanguage: to,
      mailbox: subject?.message.mailbox ?? '',
      messageId: subject?.message.id ?? 0,
      isTranslated: subject !== null && translations.has(getTranslationKey(subject.message)),
      onOpenLanguageSelect: (next: LanguageSide) => {
        setSide(next);
        void languageSheet.current?.present();
        void loadAgain();
      },
      onTranslateComplete: (html: string) => {
        if (!subject) return;
        set(subject.message, joinTranslation(html, subject.html));
        // Compared by identity: asking again, even for the same message, brings a new subject, and
        // the sheet then stays open for it.
        if (newest.current === subject) close();
      },
      onShowOriginal: () => subject && set(subject.message, null),
      onClose: close,
    },
    /** For `LanguageSelectBottomSheet`. */
    languages: {
      ref: languageSheet,
      type: side,
      languages,
      selectedLanguage: side === 'from' ? from : to,
      onSelect: (language: TranslateLanguage | null) => (side === 'from' ? setFrom : setTo)(language),
      onClose: () => void languageSheet.current?.dismiss(),
    },
  };
}
