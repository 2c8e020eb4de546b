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
 * The most pixels of a picture that can be shown. A browser draws all of them before it scales the picture down. A file
 * of a few kilobytes can have so many that this blocks the application for seconds.
 */
export const MOST_PIXELS: number = 50_000_000;

/** A picture that fills the view around it. */
export function Picture({ address, fit, label = '', onLoad, onError }: PictureProps) {
  // The browser knows the size before it draws the picture, which it doesn't do for an invisible one.
  const [shown, setShown] = useState<string>();
  const judge = ({ currentTarget }: SyntheticEvent<HTMLImageElement>) => {
    const { naturalWidth: width, naturalHeight: height } = currentTarget;
    if (width * height > MOST_PIXELS) return onError?.();
    setShown(address);
    onLoad?.({ width, height });
  };
  return (
    <img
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
