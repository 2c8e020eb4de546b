/*
 * Puts the pages of images, the buttons over them and a short confirmation on one screen. The
 * gallery drives the state: it reports the page, taps, pulls and the stages of opening and
 * dismissing, and the visibility of the buttons follows from these. Closing by button goes the
 * other way, through the gallery's handle, and the owner is asked to close only when the gallery
 * reports that it is dismissed.
 */
import { type RefObject, useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useHaptics, useStableCallback } from '@/ui/hooks';
import { getAttachmentKey, getAttachmentStatus, getReadyAttachmentFile } from '../cache';
import { ConfirmationPill } from './ConfirmationPill';
import { type GalleryHandle, ImageGallery } from './gallery/ImageGallery';
import type { ImageViewerProps, ViewerAction } from './types';
import { ViewerChrome } from './ViewerChrome';
import { ViewerGlassButton } from './ViewerGlassButton';
import { ViewerImage } from './ViewerImage';

/** The buttons appear after this time, even if the picture is still loading. */
const LATEST_CHROME_MS = 600;

export function AttachmentImageViewerContent({
  images,
  initialIndex,
  auth,
  actions,
  triggerId,
  opensFromTrigger = false,
  onRequestClose,
  gallery,
}: ImageViewerProps & { gallery: RefObject<GalleryHandle | null> }) {
  const haptics = useHaptics();
  const [page, setPage] = useState(initialIndex);
  // Hidden at first when the viewer opens from a thumbnail. The gallery's onOpened or the timer,
  // whichever comes first, then shows the buttons.
  const [isChromeVisible, setChromeVisible] = useState(!opensFromTrigger);
  const [isPulled, setPulled] = useState(false);
  const [isDismissed, setDismissed] = useState(false);
  // Counts the retries by page: after two taps on page 1 while it is failed this is { 1: 2 }, and
  // the other pages get 0.
  const [retries, setRetries] = useState<Readonly<Record<number, number>>>({});
  const [confirmation, setConfirmation] = useState<string>();

  const showChrome = useStableCallback(() => setChromeVisible(true));
  useEffect(() => {
    if (!opensFromTrigger) return;
    const timer = setTimeout(showChrome, LATEST_CHROME_MS);
    return () => clearTimeout(timer);
  }, [opensFromTrigger, showChrome]);

  // Falls back to the first image if the current page is no longer in the list, which must not be
  // empty.
  const item = images[page] ?? images[0]!;
  const tap = () => {
    // The status is read from the cache at the moment of the tap. On a failed page the tap means a
    // retry and leaves the buttons as they are.
    if (getAttachmentStatus(getAttachmentKey(item.ref)).state !== 'error')
      return setChromeVisible(!isChromeVisible);
    setRetries({ ...retries, [page]: (retries[page] ?? 0) + 1 });
  };
  // The action gets the page of the press, even if the user swipes on while it runs. Without a
  // text in return there is neither a vibration nor a confirmation.
  const run = async ({ onPress }: ViewerAction) => {
    const text = await onPress(page);
    if (!text) return;
    haptics.triggerSuccess();
    setConfirmation(text);
  };

  // A pull hides the buttons without changing isChromeVisible, so if it ends without a dismissal
  // they return as they were. A dismissal is never reset, which keeps them hidden until the viewer
  // is gone.
  const hasChrome = isChromeVisible && !isPulled && !isDismissed;
  return (
    <View style={styles.fill}>
      <ImageGallery
        ref={gallery}
        pageCount={images.length}
        initialPage={initialIndex}
        getPageKey={(index) => getAttachmentKey(images[index]!.ref)}
        getPath={(index) => getReadyAttachmentFile(getAttachmentKey(images[index]!.ref))?.path}
        renderPage={(index) => (
          <ViewerImage
            page={index}
            item={images[index]!}
            auth={auth}
            retries={retries[index] ?? 0}
            onSize={(loaded, size) => gallery.current?.setSize(loaded, size)}
          />
        )}
        triggerId={triggerId}
        opensFromTrigger={opensFromTrigger}
        onPage={setPage}
        onTap={tap}
        onPull={setPulled}
        onOpened={showChrome}
        onDismissStart={() => setDismissed(true)}
        onDismissed={onRequestClose}
      />
      <ViewerChrome
        isVisible={hasChrome}
        title={item.title || 'Image'}
        counter={images.length > 1 ? `${page + 1} of ${images.length}` : undefined}
        onClose={() => gallery.current?.dismiss()}
        onFocus={showChrome}
      >
        {actions
          .filter(({ isAvailable }) => isAvailable?.(page) ?? true)
          .map((action) => (
            <ViewerGlassButton
              key={action.key}
              label={action.label}
              symbol={action.symbol}
              fallbackIcon={action.fallbackIcon}
              size={58}
              symbolSize={24}
              onPress={() => void run(action)}
            />
          ))}
      </ViewerChrome>
      <ConfirmationPill text={confirmation} onGone={() => setConfirmation(undefined)} />
    </View>
  );
}

const styles = StyleSheet.create({ fill: { flex: 1 } });
