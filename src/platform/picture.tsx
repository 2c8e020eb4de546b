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

/** A picture that fills the view around it. */
export function Picture({ address, fit, label = '', onLoad, onError }: PictureProps) {
  return (
    <img
      src={address}
      alt={label}
      // Otherwise the browser would drag a copy of the picture with the mouse.
      draggable={false}
      onLoad={({ currentTarget }) =>
        onLoad?.({ width: currentTarget.naturalWidth, height: currentTarget.naturalHeight })
      }
      onError={onError}
      style={{ position: 'absolute', width: '100%', height: '100%', objectFit: fit }}
    />
  );
}
