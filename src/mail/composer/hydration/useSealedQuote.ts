import { useState } from 'react';
import { isOutage, OUTAGE_TEXT } from '@/api/outage';
import type { ApiError } from '@/api/types';
import type { ComposerForm } from '@/mail/outbox/types';
import type { ComposerRouteParams } from '@/mail/routeParams';
import { useAppDispatch } from '@/store/hooks';
import { useStableCallback } from '@/ui/hooks';
import { showErrorToast } from '@/ui/toasts';
import type { UpdateForm } from '../composerForm';
import { findSealedOriginal, openSealedQuote } from './sealedQuote';

/**
 * The quote in a reopened draft that answers user-to-user mail. It is shown after the user unlocks it, and is sent in
 * any case.
 */
export function useSealedQuote(
  params: ComposerRouteParams | undefined,
  form: ComposerForm,
  updateForm: UpdateForm,
) {
  const dispatch = useAppDispatch();
  const [original, setOriginal] = useState(() => findSealedOriginal(params ?? {}));
  const { encryptionType, v2vPassword } = form.encryption;
  const isLocked = !!original && !form.blockquoteHtml && encryptionType === 'Vorlix encryption';

  async function open(password: string): Promise<Partial<ComposerForm>> {
    const quote = original && (await dispatch(openSealedQuote(original, password)));
    setOriginal(null);
    if (quote) updateForm((now) => ({ ...now, ...quote }));
    return quote ?? {};
  }

  return {
    isQuoteLocked: isLocked,
    /** Called with the account password, which has just been checked. */
    unlockQuote: useStableCallback((password: string) => {
      open(password).catch((error: ApiError) => {
        showErrorToast(isOutage(error) ? OUTAGE_TEXT : 'Error getting encrypted content.');
      });
    }),
    /** Adds the quote before the letter is sent, if the user has not unlocked it. */
    finishQuote: async () => (isLocked && v2vPassword ? open(v2vPassword) : {}),
  };
}
