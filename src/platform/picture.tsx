export interface PictureProps {
  address: string;
  /** "contain" shows all of it, "cover" fills the place and cuts off the rest. */
  fit: 'contain' | 'cover';
  /** It will be enlarged: a phone would else keep only as many pixels as its place has. */
  isEnlarged?: boolean;
  /** What a screen reader says; without it the picture is decoration. */
  label?: string;
  /** In the picture's own pixels. */
  onLoad?: (size: { width: number; height: number }) => void;
  onError?: () => void;
}

/** A picture that fills the view it stands in. */
export function Picture({ address, fit, label = '', onLoad, onError }: PictureProps) {
  return (
    <img
      src={address}
      alt={label}
      // A mouse moves the picture itself, not a copy of it.
      draggable={false}
      onLoad={({ currentTarget }) =>
        onLoad?.({ width: currentTarget.naturalWidth, height: currentTarget.naturalHeight })
      }
      onError={onError}
      style={{ position: 'absolute', width: '100%', height: '100%', objectFit: fit }}
    />
  );
}
