import type { AttachmentAuth, AttachmentRef } from '../types';
import type { FALLBACK_ICONS } from './fallbackIcons';

/** One page of the image viewer. */
export interface ViewerImageItem {
  title: string;
  ref: AttachmentRef;
}

/** A button below the picture. */
export interface ViewerAction {
  key: string;
  /** The name for screen readers. */
  label: string;
  /** For platforms that draw such buttons themselves. */
  symbol: string;
  fallbackIcon: keyof typeof FALLBACK_ICONS;
  /** Resolves to a success message, if there is one. */
  onPress: (pageIndex: number) => Promise<string | undefined>;
  /** By default the button is shown on every page. */
  isAvailable?: (pageIndex: number) => boolean;
}

export interface ImageViewerProps {
  /** The pictures in the order of the pages. */
  images: readonly ViewerImageItem[];
  initialIndex: number;
  auth: AttachmentAuth;
  actions: readonly ViewerAction[];
  /** The id under which the thumbnails are registered. */
  triggerId?: string;
  opensFromTrigger?: boolean;
  /** The caller then removes the viewer. */
  onRequestClose: () => void;
}
