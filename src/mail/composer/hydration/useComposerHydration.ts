import { useEffect, useRef, useState } from 'react';
import type { ComposerRouteParams } from '@/mail/routeParams';
import { useAppSelector } from '@/store/hooks';
import { useStableCallback } from '@/ui/hooks';
import { showErrorToast } from '@/ui/toasts';
import { getReturnedPassword, useAttachmentLoader } from '../letter';
import type { ComposerAttachment, ComposerForm } from '../types';
import { findDraftSender } from './draftSender';
import { carriesV2V, hydrateComposer } from './hydrateComposer';

interface HydrationOptions {
  params: ComposerRouteParams | undefined;
  updateForm: (change: (form: ComposerForm) => ComposerForm) => void;
}

/** Unless the user removed the file meanwhile. */
const receiveContent = (attachments: ComposerAttachment[], id: string, content: string) =>
  attachments.map((attachment) =>
    attachment.id === id && attachment.content === undefined
      ? { ...attachment, content, source: undefined }
      : attachment,
  );

/**
 * Fills the form from the message that the screen was opened with, after its first frame. Every field is filled once:
 * what arrives later adds what was missing and replaces nothing that the user wrote. Answers whether it is done.
 */
export function useComposerHydration({ params: { mode, data } = {}, updateForm }: HydrationOptions): boolean {
  const loadAttachment = useAttachmentLoader();
  const [isHydrated, setHydrated] = useState(!mode || !data);
  const isGone = useRef(false);
  const { data: user, password } = useAppSelector((state) => state.user);
  const aliases = useAppSelector((state) => state.alias.data);

  const hydrate = useStableCallback(() => {
    if (!mode || !data) return true;
    try {
      const { form, encryption } = hydrateComposer(mode, data, new Date(), getReturnedPassword(data));
      updateForm((before) => ({
        ...before,
        ...form,
        encryption: { ...before.encryption, ...encryption },
      }));
      for (const { id, content, source } of form.attachments ?? []) {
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
  });

  useEffect(() => {
    isGone.current = false;
    setHydrated(hydrate());
    return () => {
      isGone.current = true;
    };
  }, [hydrate]);

  const isSenderFound = useRef(mode !== 'draft');
  useEffect(() => {
    const sender = isSenderFound.current || !data ? undefined : findDraftSender(data, user, aliases);
    if (!sender) return;
    isSenderFound.current = true;
    updateForm((form) => {
      const isChosen = form.selectedFrom.address !== '' && form.selectedFrom.address !== user?.address;
      return isChosen ? form : { ...form, selectedFrom: sender };
    });
  }, [data, user, aliases, updateForm]);

  const isV2V = !!data && carriesV2V(data);
  useEffect(() => {
    if (!isV2V || !password) return;
    updateForm((form) =>
      form.encryption.encryptionType !== 'Vorlix encryption' || form.encryption.v2vPassword
        ? form
        : { ...form, encryption: { ...form.encryption, v2vPassword: password, isSecureModeEnabled: true } },
    );
  }, [isV2V, password, updateForm]);

  return isHydrated;
}
