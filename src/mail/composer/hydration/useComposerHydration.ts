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
 * Unless the user removed the file meanwhile. Where it came from stays known: the device keeps no bytes of a letter that
 * isn't stored yet.
 */
const receiveContent = (attachments: ComposerAttachment[], id: string, content: string) =>
  attachments.map((attachment) =>
    attachment.id === id && attachment.content === undefined ? { ...attachment, content } : attachment,
  );

/**
 * Fills the form from the message that the screen was opened with. Every field is filled once: what arrives later adds what
 * was missing and replaces nothing that the user wrote.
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
      for (const { id, content, source } of text.attachments ?? []) {
        if (content !== undefined || !source) continue;
        loadAttachment(source, id).then(
          (loaded) => {
            if (isGone.current) return;
            updateForm((now) => ({ ...now, attachments: receiveContent(now.attachments, id, loaded) }));
          },
          // It keeps its source, from which saving and sending read it again and tell what fails.
          () => {},
        );
      }
      return true;
    } catch (error) {
      console.error('[Composer] The message could not be opened:', error);
      showErrorToast('Failed to send message');
      // An answer can be written without its quote; a stored draft must not be replaced by what is missing here.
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
    /** The form has the whole letter. */
    isHydrated,
    /** Once, after the first frame: the text may be long. */
    hydrate: () => {
      if (!isHydrated) setHydrated(readText());
    },
  };
}
