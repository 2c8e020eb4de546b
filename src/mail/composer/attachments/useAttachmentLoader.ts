import { useMemo } from 'react';
import { useStore } from 'react-redux';
import { loadDraftAttachmentContent } from '@/mail/outbox/files/attachmentContent';
import { createLetterRequests } from '@/mail/outbox/requests/letterRequests';
import type { AttachmentSource } from '@/mail/routeParams';
import type { StoreState } from '@/store/state';

/** Reads the base64 text of a file that came with a message; one download serves screen, draft and letter. */
export function useAttachmentLoader(): (source: AttachmentSource, attachmentId: string) => Promise<string> {
  const store = useStore<StoreState>();
  return useMemo(() => {
    const requests = createLetterRequests(store);
    return (source, attachmentId) => loadDraftAttachmentContent(requests, source, attachmentId);
  }, [store]);
}
