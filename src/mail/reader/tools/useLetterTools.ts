import { useNavigation } from '@react-navigation/native';
import { useEffect } from 'react';
import { useSummary } from '@/mail/ai/summary/useSummary';
import { useReadAloud } from '@/mail/ai/voice/useReadAloud';
import { prepareMobileMessageHtml } from '@/mail/quotes/quotedMessage';
import { useOnDemand, useStableCallback } from '@/ui/hooks';
import type { ActionTarget } from '../conversation/useActionTarget';
import { buildPlainTextHtml } from '../message/displayRecord';
import { useTranslations } from './useTranslations';

/** What a machine may read: the message as it is shown, its plain text where there is nothing else. */
function getReadableHtml({ message, full }: ActionTarget): string {
  const html = prepareMobileMessageHtml(full?.html);
  return /\S/.test(html) ? html : buildPlainTextHtml(full?.text ?? message.intro ?? '');
}

const getMessage = ({ message: { mailbox, id, encryptionType }, full }: ActionTarget) => ({
  mailbox,
  id,
  encryptionType: encryptionType ?? full?.encryptionType,
});

/** Summarises, translates and reads aloud. Header and menus mean `target`, a message's own menu that message. */
export function useLetterTools(target: ActionTarget | null) {
  const summary = useSummary(
    target && { message: getMessage(target), getHtml: () => getReadableHtml(target) },
  );
  // Its sheet would rise over whatever lies over the letter by then.
  const navigation = useNavigation();
  useEffect(() => navigation.addListener('blur', summary.end), [navigation, summary.end]);
  const translations = useTranslations();
  const voice = useReadAloud();
  const [areSheetsMounted, mountSheets] = useOnDemand();
  return {
    summary,
    translations,
    voice,
    /** Of summary and translation. */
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
