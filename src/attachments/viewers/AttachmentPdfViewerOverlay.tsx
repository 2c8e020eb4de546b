/*
 * Loads a document's file through the attachment cache and draws it in a ViewerWindow, under a
 * title and buttons that a tap shows or hides. One hook owns the attempt counter, the path and the
 * error text, and the content chooses from them between an error with a retry button, a progress
 * ring and the document. Failures of the download and of the drawing end in the same error state,
 * which a new attempt clears.
 */
import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { PdfView } from '@/platform/pdfView';
import { Touchable } from '@/ui/controls';
import { Typography } from '@/ui/typography';
import { getAttachmentErrorMessage, isAttachmentCanceled } from '../attachmentError';
import {
  ensureAttachmentFile,
  getAttachmentKey,
  leaveAttachmentDownload,
  useAttachmentStatus,
} from '../cache';
import { GlassSurface } from '../GlassSurface';
import type { AttachmentAuth, AttachmentRef } from '../types';
import { ViewerChrome, viewerTexts } from './ViewerChrome';
import { ViewerGlassButton } from './ViewerGlassButton';
import { ViewerRing } from './ViewerImage';
import { ViewerWindow } from './ViewerWindow';

const UNREADABLE = "This PDF can't be displayed. Try saving it instead.";
const LOCKED = 'This PDF is protected by a password. Save it and open it in another app.';

interface PdfViewerProps {
  attachment: AttachmentRef;
  auth: AttachmentAuth;
  /** Called when the user wants to save or share the document. */
  onDownload: () => void;
  /** The caller then removes the viewer. */
  onRequestClose: () => void;
}

/** Shows one document in the whole window, always dark. */
export function AttachmentPdfViewerOverlay(props: PdfViewerProps) {
  return (
    <ViewerWindow label="Document" fadesIn onRequestClose={props.onRequestClose}>
      <Content {...props} />
    </ViewerWindow>
  );
}

/** Loads the file, and again with each new attempt. */
function useDocument(attachment: AttachmentRef, auth: AttachmentAuth) {
  const key = getAttachmentKey(attachment);
  const [attempt, setAttempt] = useState(0);
  const [path, setPath] = useState<string>();
  const [error, setError] = useState<string>();

  // biome-ignore lint/correctness/useExhaustiveDependencies: the key identifies the attachment
  useEffect(() => {
    // Two flags, because they answer different questions: isWaiting tells whether this run of the
    // effect may still set state, isDone whether its request has settled.
    let isWaiting = true;
    let isDone = false;
    // Clears what the previous attempt or attachment left, so that the ring replaces the old
    // document or error while the file is fetched.
    setPath(undefined);
    setError(undefined);
    ensureAttachmentFile(attachment, auth).then(
      (file) => {
        // Set even if nobody waits any more, so that the cleanup leaves only a request that is
        // still open.
        isDone = true;
        if (isWaiting) setPath(file.path);
      },
      (failure) => {
        // A failure also settles the request. A cancellation sets no error text.
        isDone = true;
        if (isWaiting && !isAttachmentCanceled(failure)) setError(getAttachmentErrorMessage(failure));
      },
    );
    return () => {
      isWaiting = false;
      // Doesn't cancel the download for other callers.
      if (!isDone) leaveAttachmentDownload(key);
    };
  }, [key, attempt]);

  // `fail` is the setter of the error itself, so an error while drawing replaces the document just
  // as a failed download does. Raising `attempt` runs the effect again although the key is the
  // same.
  return { key, path, error, fail: setError, attempt, tryAgain: () => setAttempt(attempt + 1) };
}

/**
 * The ring lies over the PdfView instead of replacing it, because the view must already be mounted
 * to load the document and call onLoad. The ring lets touches through.
 */
function Content({ attachment, auth, onDownload, onRequestClose }: PdfViewerProps) {
  const { key, path, error, fail, attempt, tryAgain } = useDocument(attachment, auth);
  const status = useAttachmentStatus(key);
  const [place, setPlace] = useState<{ page: number; pageCount: number }>();
  const [isChromeVisible, setChromeVisible] = useState(true);
  /** The number of the attempt whose document is on screen. */
  const [drawn, setDrawn] = useState<number>();
  // Both checks are needed: when the PdfView reports an error, the path is still set.
  const isShown = path !== undefined && error === undefined;

  return (
    <View style={styles.ground}>
      {error !== undefined && (
        <View style={styles.middle}>
          <Typography accessibilityRole="alert" style={viewerTexts.notice}>
            {error}
          </Typography>
          <Touchable
            onPress={() => {
              // A tap may have hidden the buttons earlier. They show during the error anyway,
              // because the document isn't shown, but without this they would vanish as soon as
              // the new one appears.
              setChromeVisible(true);
              tryAgain();
            }}
          >
            <GlassSurface cornerRadius={24} forceColorScheme="dark" style={styles.button}>
              <Typography weight="600" style={viewerTexts.strong}>
                Try again
              </Typography>
            </GlassSurface>
          </Touchable>
        </View>
      )}
      {isShown && (
        <PdfView
          key={attempt}
          path={path}
          title={attachment.fileName || 'Document'}
          onLoad={(pageCount) => {
            // Storing the attempt's number instead of a flag saves a reset: after attempt 0 is
            // drawn, a retry makes `attempt` 1, the two differ, and the ring shows until onLoad
            // stores 1.
            setPlace({ page: 1, pageCount });
            setDrawn(attempt);
          }}
          onPage={(page, pageCount) => setPlace({ page, pageCount })}
          onTap={() => setChromeVisible(!isChromeVisible)}
          onEscape={onRequestClose}
          onError={(isLocked) => fail(isLocked ? LOCKED : UNREADABLE)}
        />
      )}
      {error === undefined && (!isShown || drawn !== attempt) && (
        <View style={[styles.middle, styles.over]}>
          <ViewerRing progress={status.state === 'downloading' ? status.progress : null} />
        </View>
      )}
      <ViewerChrome
        isVisible={isChromeVisible || !isShown}
        title={attachment.fileName || 'Document'}
        counter={place && place.pageCount > 1 ? `Page ${place.page} of ${place.pageCount}` : undefined}
        onClose={onRequestClose}
        onFocus={() => setChromeVisible(true)}
      >
        <ViewerGlassButton
          label="Save or share PDF"
          symbol="square.and.arrow.up"
          fallbackIcon="share"
          size={58}
          symbolSize={24}
          onPress={onDownload}
        />
      </ViewerChrome>
    </View>
  );
}

const styles = StyleSheet.create({
  ground: { flex: 1, backgroundColor: '#000000' },
  middle: {
    ...StyleSheet.absoluteFill,
    alignItems: 'center',
    justifyContent: 'center',
    gap: 16,
    paddingHorizontal: 32,
  },
  over: { pointerEvents: 'none' },
  button: { minHeight: 48, justifyContent: 'center', paddingHorizontal: 20 },
});
