import { useMemo } from 'react';
import { useStore } from 'react-redux';
import { loadDraftAttachmentContent } from '@/mail/outbox/files/attachmentContent';
import type { StoredFile } from '@/mail/outbox/requests/composerApi';
import { createLetterRequests } from '@/mail/outbox/requests/letterRequests';
import type { AttachmentSource } from '@/mail/routeParams';
import type { StoreState } from '@/store/state';

/** Reads a received attachment as base64. The screen, the draft and the sent letter share one download. */
export function useAttachmentLoader(): (source: AttachmentSource, file: StoredFile) => Promise<string> {
  const store = useStore<StoreState>();
  return useMemo(() => {
    const requests = createLetterRequests(store);
    return (source, file) => loadDraftAttachmentContent(requests, source, file);
  }, [store]);
}
