import { useEffect } from 'react';
import { createRetries } from '@/mail/live/retries';
import type { ComposerAttachment } from '@/mail/outbox/types';
import { useStableCallback } from '@/ui/hooks';
import type { UpdateForm } from '../composerForm';

interface FileContentsOptions {
  attachments: readonly ComposerAttachment[];
  updateForm: UpdateForm;
  isHydrated: boolean;
  /** Returns null if the file is lost. Rejects if it may be found later. */
  readFile: (file: ComposerAttachment) => Promise<string | null>;
}

/** Reads the files that came with a message: the text shows some of them, and Send needn't wait for the others. */
export function useFileContents({ attachments, updateForm, isHydrated, readFile }: FileContentsOptions) {
  const listUnread = useStableCallback(() =>
    attachments.filter(({ content, source }) => content === undefined && source),
  );

  useEffect(() => {
    if (!isHydrated) return;
    let isOpen = true;
    const lost = new Set<string>();
    const readOne = async (unread: ComposerAttachment) => {
      const content = await readFile(unread);
      if (content === null) lost.add(unread.id);
      else if (isOpen) {
        updateForm((form) => ({
          ...form,
          attachments: form.attachments.map((file) => (file.id === unread.id ? { ...file, content } : file)),
        }));
      }
    };
    const readAll = async () => {
      const wanted = listUnread().filter(({ id }) => !lost.has(id));
      const results = await Promise.allSettled(wanted.map(readOne));
      if (isOpen && results.some(({ status }) => status === 'rejected')) retries.schedule();
    };
    const retries = createRetries(() => void readAll());
    void readAll();
    return () => {
      isOpen = false;
      retries.stop();
    };
  }, [isHydrated, listUnread, updateForm, readFile]);
}
