import { useNavigation } from '@react-navigation/native';
import { useEffect } from 'react';
import { useSummary } from '@/mail/ai/summary/useSummary';
import { useReadAloud } from '@/mail/ai/voice/useReadAloud';
import { getShownHtml } from '@/mail/bodies/shownHtml';
import { useOnDemand, useStableCallback } from '@/ui/hooks';
import type { ActionTarget } from '../conversation/useActionTarget';
import { buildPlainTextHtml } from '../message/displayRecord';
import { useTranslations } from './useTranslations';

/** What the reader shows of the message, for summary and translation. */
function getReadableHtml({ message, full }: ActionTarget): string {
  const html = full ? getShownHtml(full) : '';
  return /\S/.test(html) ? html : buildPlainTextHtml(full?.text ?? message.intro ?? '');
}

const getMessage = ({ message: { mailbox, id, encryptionType }, full }: ActionTarget) => ({
  mailbox,
  id,
  encryptionType: encryptionType ?? full?.encryptionType,
});

/**
 * Summarises, translates and reads aloud. Header and menus act on `target`, the menu of a single message on that
 * message.
 */
export function useAiTools(target: ActionTarget | null) {
  const summary = useSummary(
    target && { message: getMessage(target), getHtml: () => getReadableHtml(target) },
  );
  // When another screen opens, the summary ends: its sheet would open over that screen.
  const navigation = useNavigation();
  useEffect(() => navigation.addListener('blur', summary.end), [navigation, summary.end]);
  const translations = useTranslations();
  const voice = useReadAloud();
  const [areSheetsMounted, mountSheets] = useOnDemand();
  return {
    summary,
    translations,
    voice,
    /** The sheets of summary and translation are mounted at their first use. */
    areSheetsMounted,
    summarize: useStableCallback(async () => {
      await mountSheets();
      if (summary.sheet.ref.current) summary.summarize();
    }),
    translate: useStableCallback(async (on: ActionTarget) => {
      await mountSheets();
      translations.translate({ message: getMessage(on), html: getReadableHtml(on) });
    }),
    listen: useStableCallback(
      (on: ActionTarget, isOwnMenu: boolean) => void voice.listen(getMessage(on), !isOwnMenu),
    ),
  };
}
