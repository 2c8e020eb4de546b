/*
 * Connects a screen's attachment list with the viewers and with the actions on files. Opening an
 * attachment sorts it by kind: pictures and PDFs go into state, from which the overlays are built,
 * and other files go to the phone's own viewers. The screen has to render the returned overlays,
 * or pictures and PDFs will not appear. Results of actions pass through one report object, which
 * picks an alert or a toast by whether a viewer is open at that moment.
 */
import { type ReactNode, useEffect, useMemo, useRef, useState } from 'react';
import { VorlixAlert } from '@/ui/alerts/alertQueue';
import { useIsOpen, useStableCallback } from '@/ui/hooks';
import { showErrorToast, showSuccessToast } from '@/ui/toasts';
import { getAttachmentKind } from '../fileTypes';
import type { AttachmentAuth, AttachmentRef } from '../types';
import { AttachmentImageViewerOverlay } from '../viewers/AttachmentImageViewerOverlay';
import { AttachmentPdfViewerOverlay } from '../viewers/AttachmentPdfViewerOverlay';
import type { ViewerAction, ViewerImageItem } from '../viewers/types';
import {
  type ActionReport,
  type AttachmentActionMode,
  chooseAttachmentAction,
  noteAttachmentOpen,
  openInSystemViewer,
  runAttachmentAction,
} from './attachmentActions';
import {
  type AttachmentListItem,
  getDisplayName,
  getViewerImages,
  type MessageAttachmentContext,
  toAttachmentRef,
} from './listItems';

interface AttachmentActions {
  openAttachment: (
    context: MessageAttachmentContext,
    item: AttachmentListItem,
    /** `triggerId` names the thumbnails from which a picture opens. */
    options?: { triggerId?: string },
  ) => void;
  /** Asks the user where to save the file. */
  downloadAttachment: (context: MessageAttachmentContext, item: AttachmentListItem) => void;
  /** The open viewers, for the screen to render. */
  overlays: ReactNode;
}

/**
 * The pages are fixed when the viewer opens. While this value is set the image viewer is shown,
 * and undefined closes it.
 */
interface OpenImages {
  images: ViewerImageItem[];
  initialIndex: number;
  triggerId?: string;
}

/**
 * Holds a mode in place of the handler, because the handler needs the open pages and the auth,
 * which exist only inside the hook.
 */
type ImageAction = Omit<ViewerAction, 'onPress'> & { mode: AttachmentActionMode };

const IMAGE_ACTIONS: readonly ImageAction[] = [
  { key: 'share', label: 'Share', symbol: 'square.and.arrow.up', fallbackIcon: 'share', mode: 'share' },
  {
    key: 'downloads',
    label: 'Save to Downloads',
    symbol: 'square.and.arrow.down',
    fallbackIcon: 'save',
    mode: 'downloads',
  },
  { key: 'picker', label: 'Choose save location', symbol: 'folder', fallbackIcon: 'folder', mode: 'picker' },
];

function toOpenImages(
  context: MessageAttachmentContext,
  item: AttachmentListItem,
  triggerId: string | undefined,
): OpenImages {
  // The index counts pictures, not files: for a.png, b.pdf and c.png, tapping c.png gives two
  // pages and index 1. An item that is no page gives -1 from the search, which becomes 0, the
  // first page.
  const pages = getViewerImages(context.attachments);
  return {
    images: pages.map((page) => ({ title: getDisplayName(page), ref: toAttachmentRef(context, page) })),
    initialIndex: Math.max(
      0,
      pages.findIndex(({ id }) => id === item.id),
    ),
    triggerId,
  };
}

/** The actions for the attachments of one screen, and its viewers. */
export function useAttachmentActions(auth: AttachmentAuth): AttachmentActions {
  const isOpen = useIsOpen();

  const [images, setImages] = useState<OpenImages>();
  const [pdf, setPdf] = useState<AttachmentRef>();
  /** A ref, because the viewer may have closed since the action began. */
  const isViewerOpen = useRef(false);
  // Without a dependency list this runs after every render, so the ref follows both states.
  useEffect(() => {
    isViewerOpen.current = images !== undefined || pdf !== undefined;
  });
  // Created once and kept, so it does not cause the image actions to be rebuilt. It reads the ref
  // when a message arrives, not when the action starts: a save that ends after the viewer has
  // closed is told by a toast.
  const [report] = useState<ActionReport>(() => ({
    error: (text) => (isViewerOpen.current ? VorlixAlert.alert('Attachment', text) : showErrorToast(text)),
    success: (text) => (isViewerOpen.current ? VorlixAlert.alert(text) : showSuccessToast(text)),
  }));

  const openAttachment = useStableCallback(
    (context: MessageAttachmentContext, item: AttachmentListItem, options?: { triggerId?: string }): void => {
      const ref = toAttachmentRef(context, item);
      // Counted before the kind is known, so the number includes files that then fail to open.
      noteAttachmentOpen(ref);
      const kind = getAttachmentKind(ref.fileName, ref.contentType);
      if (kind === 'image') {
        const opened = toOpenImages(context, item, options?.triggerId);
        // A picture that appears only in the text has no page in the viewer.
        if (opened.images.length > 0) setImages(opened);
        return;
      }
      // A system viewer needs the whole file first; isOpen is asked again when it arrives, so that
      // a late file does not open over another screen.
      if (kind === 'pdf') setPdf(ref);
      else void openInSystemViewer(ref, { auth, report, isWanted: isOpen });
    },
  );
  const downloadAttachment = useStableCallback(
    (context: MessageAttachmentContext, item: AttachmentListItem): void =>
      chooseAttachmentAction(toAttachmentRef(context, item), { auth, report }),
  );

  // Rebuilt when other pictures open, because the handlers look up their page in the current list.
  const imageActions = useMemo(
    () =>
      IMAGE_ACTIONS.map<ViewerAction>(({ mode, ...action }) => ({
        ...action,
        // The viewer passes the index of its page and gets the success text back. Quiet leaves
        // showing that text to the viewer, while errors still go through the report. An index
        // without a page does nothing.
        onPress: async (index) => {
          const page = images?.images[index];
          return page && runAttachmentAction(page.ref, mode, { auth, report, quiet: true });
        },
      })),
    [images, auth, report],
  );
  // Each viewer is mounted only while its state is set, so a close request unmounts it by clearing
  // that state.
  const overlays = (
    <>
      {images && (
        <AttachmentImageViewerOverlay
          {...images}
          auth={auth}
          actions={imageActions}
          opensFromTrigger={images.triggerId !== undefined}
          onRequestClose={() => setImages(undefined)}
        />
      )}
      {pdf && (
        <AttachmentPdfViewerOverlay
          attachment={pdf}
          auth={auth}
          onDownload={() => chooseAttachmentAction(pdf, { auth, report })}
          onRequestClose={() => setPdf(undefined)}
        />
      )}
    </>
  );
  return { openAttachment, downloadAttachment, overlays };
}
