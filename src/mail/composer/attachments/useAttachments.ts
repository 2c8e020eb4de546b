/*
 * Adds files to the letter's form and removes them. Picked files and files shared by another
 * application take the same path through `addAttachments`: a check against the limits, a toast for
 * an error, the release of refused copies, then the update of the form.
 */
import { useEffect } from 'react';
import { useStore } from 'react-redux';
import { analytics } from '@/analytics';
import { releaseDraftAttachmentContent } from '@/mail/outbox/files/attachmentContent';
import { validateAttachmentBatch } from '@/mail/outbox/files/attachmentLimits';
import type { ComposerAttachment, ComposerForm } from '@/mail/outbox/types';
import { getWriterId } from '@/mail/outbox/writerId';
import type { SharedFile } from '@/mail/routeParams';
import { releaseLentFiles } from '@/platform/lentFiles';
import type { StoreState } from '@/store/state';
import { useHaptics, useIsOpen, useStableCallback } from '@/ui/hooks';
import { showErrorToast } from '@/ui/toasts';
import type { UpdateForm } from '../composerForm';
import { readSharedFiles } from './sharedFiles';

/** Deletes the device's copies of files that don't get into the letter. */
const release = (files: readonly ComposerAttachment[]) => void releaseLentFiles(files.map(({ uri }) => uri));

/** The letter's attachments. It starts with the files that another application shared. */
export function useAttachments(
  form: ComposerForm,
  updateForm: UpdateForm,
  sharedFiles: readonly SharedFile[] | undefined,
) {
  const store = useStore<StoreState>();
  const haptics = useHaptics();
  const isOpen = useIsOpen();

  const addAttachments = useStableCallback((added: readonly ComposerAttachment[]) => {
    if (added.length === 0) return;
    if (!isOpen()) {
      // The user has closed the letter while the files were being read.
      release(added);
      return;
    }
    const { accepted, error } = validateAttachmentBatch(added, form.attachments, {
      isPasswordEncrypted: form.encryption.encryptionType === 'Encrypt by password',
    });
    // An error doesn't end the call: whatever is in `accepted` still gets into the letter.
    if (error) {
      haptics.triggerError();
      showErrorToast(error);
    }
    // Compares by identity, so `accepted` must hold the very objects of `added`. A copied one
    // would be released although the letter uses it.
    release(added.filter((file) => !accepted.includes(file)));
    // Builds on the form at the time of the update, so that a change made since this render isn't
    // lost.
    updateForm((now) => ({ ...now, attachments: [...now.attachments, ...accepted] }));
    const userId = getWriterId(store.getState());
    for (const { type, size } of accepted) {
      analytics.logAttachmentAdd({ userId, fileType: type, fileSize: size });
    }
  });

  useEffect(() => {
    // Another array, even with the same files, would add them again, so the caller has to keep the
    // array stable.
    if (sharedFiles?.length) void readSharedFiles(sharedFiles).then(addAttachments);
  }, [sharedFiles, addAttachments]);
  // Without dependencies the cleanup waits until the letter closes, and no render before that
  // drops the contents.
  useEffect(() => () => releaseDraftAttachmentContent(), []);

  return {
    addAttachments,
    removeAttachment: useStableCallback((id: string) =>
      updateForm((now) => ({ ...now, attachments: now.attachments.filter((file) => file.id !== id) })),
    ),
  };
}
