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

/** The quote of a reopened answer to user-to-user mail: shown once it was unlocked, and sent in any case. */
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
    /** With the account password, just proved right. */
    unlockQuote: useStableCallback((password: string) => {
      open(password).catch((error: ApiError) => {
        showErrorToast(isOutage(error) ? OUTAGE_TEXT : 'Error getting encrypted content.');
      });
    }),
    /** What the letter still lacks when it is sent. */
    finishQuote: async () => (isLocked && v2vPassword ? open(v2vPassword) : {}),
  };
}
