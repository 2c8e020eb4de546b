import { type ReactNode, useEffect, useRef } from 'react';
import type { AttachmentAuth } from '@/attachments/types';
import { useStableCallback } from '@/ui/hooks';
import { showErrorToast, showSuccessToast } from '@/ui/toasts';
import {
  type ActionReport,
  chooseAttachmentAction,
  noteAttachmentOpen,
  openInSystemViewer,
} from './attachmentActions';
import { type AttachmentListItem, type MessageAttachmentContext, toAttachmentRef } from './listItems';

const TOASTS: ActionReport = { error: showErrorToast, success: showSuccessToast };

interface AttachmentActions {
  openAttachment: (
    context: MessageAttachmentContext,
    item: AttachmentListItem,
    /** The thumbnail that a picture opens out of. */
    options?: { triggerId?: string },
  ) => void;
  /** Asks where the file should go. */
  downloadAttachment: (context: MessageAttachmentContext, item: AttachmentListItem) => void;
  /** The open viewers; the host shows them inside its screen. */
  overlays: ReactNode;
}

/** What the user does with the attachments of one screen. */
export function useAttachmentActions(auth: AttachmentAuth): AttachmentActions {
  const isShown = useRef(false);
  useEffect(() => {
    isShown.current = true;
    return () => {
      isShown.current = false;
    };
  }, []);

  const openAttachment = useStableCallback(
    (context: MessageAttachmentContext, item: AttachmentListItem): void => {
      const ref = toAttachmentRef(context, item);
      noteAttachmentOpen(ref);
      void openInSystemViewer(ref, { auth, report: TOASTS, isWanted: () => isShown.current });
    },
  );
  const downloadAttachment = useStableCallback(
    (context: MessageAttachmentContext, item: AttachmentListItem): void =>
      chooseAttachmentAction(toAttachmentRef(context, item), { auth, report: TOASTS }),
  );
  return { openAttachment, downloadAttachment, overlays: null };
}
