import { useEffect, useState } from 'react';
import type { ComposerForm } from '@/mail/outbox/types';
import type { ComposerRouteParams } from '@/mail/routeParams';
import { useAppSelector } from '@/store/hooks';
import { showErrorToast } from '@/ui/toasts';
import { carriesV2V, hydrateText } from './hydrateComposer';

interface HydrationOptions {
  params: ComposerRouteParams | undefined;
  updateForm: (change: (form: ComposerForm) => ComposerForm) => void;
}

/**
 * Fills the form from the route's data. Each field is filled once: data that arrives later adds what is missing, and
 * never replaces what the user wrote.
 */
export function useComposerHydration({ params: { mode, data } = {}, updateForm }: HydrationOptions) {
  const [isHydrated, setHydrated] = useState(!mode || !data || mode === 'new');
  const password = useAppSelector((state) => state.user.password);

  const readText = () => {
    if (!mode || !data) return true;
    try {
      const text = hydrateText(mode, data, new Date());
      updateForm((before) => ({ ...before, ...text }));
      return true;
    } catch (error) {
      console.error('[Composer] The message could not be opened:', error);
      showErrorToast('Failed to send message');
      // An answer can be written without its quote. A draft can't: saving it would overwrite the stored one with an
      // empty text.
      return mode !== 'draft';
    }
  };

  const isV2V = !!data && carriesV2V(data);
  useEffect(() => {
    if (!isV2V || !password) return;
    updateForm((form) =>
      form.encryption.encryptionType !== 'Vorlix encryption' || form.encryption.v2vPassword
        ? form
        : { ...form, encryption: { ...form.encryption, v2vPassword: password, isSecureModeEnabled: true } },
    );
  }, [isV2V, password, updateForm]);

  return {
    /** The form has all of the route's data. */
    isHydrated,
    /** Called once, after the first frame, since a long text takes time. */
    hydrate: () => {
      if (!isHydrated) setHydrated(readText());
    },
  };
}
