import { useMemo } from 'react';
import { useStore } from 'react-redux';
import type { AttachmentSource } from '@/mail/routeParams';
import type { StoreState } from '@/store/state';
import { loadDraftAttachmentContent } from '../attachments/attachmentContent';
import { createLetterRequests } from '../requests/letterRequests';

/** Reads the base64 text of a file that came with a message; one download serves screen, draft and letter. */
export function useAttachmentLoader(): (source: AttachmentSource, attachmentId: string) => Promise<string> {
  const store = useStore<StoreState>();
  return useMemo(() => {
    const requests = createLetterRequests(store);
    return (source, attachmentId) => loadDraftAttachmentContent(requests, source, attachmentId);
  }, [store]);
}
