import { useEffect, useRef, useState } from 'react';
import type { ComposerAttachment, ComposerForm } from '@/mail/outbox/types';
import type { ComposerRouteParams } from '@/mail/routeParams';
import { useAppSelector } from '@/store/hooks';
import { showErrorToast } from '@/ui/toasts';
import { useAttachmentLoader } from '../attachments/useAttachmentLoader';
import { carriesV2V, hydrateText } from './hydrateComposer';

interface HydrationOptions {
  params: ComposerRouteParams | undefined;
  updateForm: (change: (form: ComposerForm) => ComposerForm) => void;
}

/**
 * Adds the loaded content to an attachment, unless the user has removed it. The attachment keeps its source, because a
 * letter that isn't stored yet has no bytes on the device.
 */
const receiveContent = (attachments: ComposerAttachment[], id: string, content: string) =>
  attachments.map((attachment) =>
    attachment.id === id && attachment.content === undefined ? { ...attachment, content } : attachment,
  );

/**
 * Fills the form from the route's data. Each field is filled once: data that arrives later adds what is missing, and
 * never replaces what the user wrote.
 */
export function useComposerHydration({ params: { mode, data } = {}, updateForm }: HydrationOptions) {
  const loadAttachment = useAttachmentLoader();
  const [isHydrated, setHydrated] = useState(!mode || !data || mode === 'new');
  const isGone = useRef(false);
  const password = useAppSelector((state) => state.user.password);

  const readText = () => {
    if (!mode || !data) return true;
    try {
      const text = hydrateText(mode, data, new Date());
      updateForm((before) => ({ ...before, ...text }));
      for (const file of text.attachments ?? []) {
        const { id, content, source } = file;
        if (content !== undefined || !source) continue;
        loadAttachment(source, file).then(
          (loaded) => {
            if (isGone.current) return;
            updateForm((now) => ({ ...now, attachments: receiveContent(now.attachments, id, loaded) }));
          },
          // The attachment keeps its source. Saving and sending download it again and report a failure.
          () => {},
        );
      }
      return true;
    } catch (error) {
      console.error('[Composer] The message could not be opened:', error);
      showErrorToast('Failed to send message');
      // An answer can be written without its quote. A draft can't: saving it would overwrite the stored one with an
      // empty text.
      return mode !== 'draft';
    }
  };

  useEffect(() => {
    isGone.current = false;
    return () => {
      isGone.current = true;
    };
  }, []);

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
