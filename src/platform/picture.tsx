import { type SyntheticEvent, useState } from 'react';

export interface PictureProps {
  address: string;
  /** "contain" shows the whole picture. "cover" fills the view and cuts off the rest. */
  fit: 'contain' | 'cover';
  /** For a picture that the user can enlarge. Otherwise a phone keeps only as many pixels as the view has. */
  isEnlarged?: boolean;
  /** Read by screen readers. Without it they skip the picture. */
  label?: string;
  /** In the picture's own pixels. */
  onLoad?: (size: { width: number; height: number }) => void;
  onError?: () => void;
}

/**
 * A browser draws all pixels of a picture before it scales it down. A file of a few kilobytes can have so many that this
 * blocks the application for seconds. Photos of cameras with 50 megapixels have slightly more than that.
 */
export const MOST_PIXELS: number = 51_000_000;

/** Photos of larger cameras have more. They are told by their large files. */
const PHOTO = { mostPixels: 110_000_000, mostPixelsPerByte: 100 };

async function isPhoto(address: string, pixels: number): Promise<boolean> {
  if (pixels > PHOTO.mostPixels) return false;
  const { size } = await (await fetch(address)).blob();
  return pixels <= size * PHOTO.mostPixelsPerByte;
}

/** A picture that fills the view around it. */
export function Picture({ address, fit, label = '', onLoad, onError }: PictureProps) {
  // The browser knows the size before it draws the picture, which it doesn't do for an invisible one.
  const [shown, setShown] = useState<string>();
  const judge = async ({ currentTarget: picture }: SyntheticEvent<HTMLImageElement>) => {
    const { naturalWidth: width, naturalHeight: height } = picture;
    if (width * height > MOST_PIXELS) {
      const isDrawable = await isPhoto(address, width * height).catch(() => false);
      if (!picture.isConnected) return;
      if (!isDrawable) return onError?.();
    }
    setShown(address);
    onLoad?.({ width, height });
  };
  return (
    <img
      key={address}
      src={address}
      alt={label}
      // Otherwise the browser would drag a copy of the picture with the mouse.
      draggable={false}
      onLoad={judge}
      onError={onError}
      style={{
        position: 'absolute',
        width: '100%',
        height: '100%',
        objectFit: fit,
        visibility: shown === address ? 'visible' : 'hidden',
      }}
    />
  );
}
