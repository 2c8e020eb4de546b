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
  /** For screen readers. */
  label: string;
  /** For a platform that draws such buttons itself. */
  symbol: string;
  fallbackIcon: keyof typeof FALLBACK_ICONS;
  /** Resolves to what was achieved, where there is something to say. */
  onPress: (pageIndex: number) => Promise<string | undefined>;
  /** Without it, the button stands on every page. */
  isAvailable?: (pageIndex: number) => boolean;
}

export interface ImageViewerProps {
  /** In the order of the pages. */
  images: readonly ViewerImageItem[];
  initialIndex: number;
  auth: AttachmentAuth;
  actions: readonly ViewerAction[];
  /** Under which the thumbnails are known. */
  triggerId?: string;
  opensFromTrigger?: boolean;
  /** The caller then takes the viewer away. */
  onRequestClose: () => void;
}
