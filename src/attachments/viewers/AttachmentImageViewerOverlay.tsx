/*
 * Puts the image gallery into a ViewerWindow and steers it by keyboard through a shared
 * GalleryHandle ref. A pressed key is looked up in a map and acts on the gallery, while unknown
 * keys, or keys pressed before the ref is filled, do nothing.
 */
import { useRef } from 'react';
import { AttachmentImageViewerContent } from './AttachmentImageViewerContent';
import type { GalleryHandle } from './gallery/ImageGallery';
import type { ImageViewerProps } from './types';
import { ViewerWindow } from './ViewerWindow';

/** The keys of the viewer. */
const KEYS = new Map<string, (gallery: GalleryHandle) => void>([
  ['ArrowLeft', (gallery) => gallery.turn(-1)],
  ['ArrowRight', (gallery) => gallery.turn(1)],
  ['+', (gallery) => gallery.zoom(1.5)],
  ['-', (gallery) => gallery.zoom(1 / 1.5)],
]);

/** Shows the pictures of one message in the whole window, always dark. */
export function AttachmentImageViewerOverlay({
  initialIndex,
  opensFromTrigger = false,
  ...viewer
}: ImageViewerProps) {
  const { images, onRequestClose } = viewer;
  const gallery = useRef<GalleryHandle>(null);
  // Stays below the hook, which must run on every render. It also keeps images.length - 1 at 0 or
  // more, so the clamp below gives a valid index: with 3 images, 7 becomes 2 and -1 becomes 0.
  if (images.length === 0) return null;
  return (
    <ViewerWindow
      label="Images"
      fadesIn={!opensFromTrigger}
      onRequestClose={onRequestClose}
      onKey={(key) => gallery.current && KEYS.get(key)?.(gallery.current)}
    >
      <AttachmentImageViewerContent
        {...viewer}
        gallery={gallery}
        opensFromTrigger={opensFromTrigger}
        initialIndex={Math.max(0, Math.min(initialIndex, images.length - 1))}
      />
    </ViewerWindow>
  );
}
