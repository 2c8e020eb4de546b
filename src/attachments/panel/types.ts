/** A thumbnail that the image viewer opens out of. */
export interface ViewerTrigger {
  /** Of the viewer. */
  id: string;
  /** The page that the thumbnail shows. */
  index: number;
}

interface PanelFile {
  kind?: 'file';
  /** Unique within the list. */
  id: string;
  name: string;
  /** The second line. */
  meta?: string;
  metaTone?: 'error';
  /** A picture that lies on the device. */
  thumbnailUri?: string;
  viewerTrigger?: ViewerTrigger;
  /** It is being downloaded. */
  busy?: boolean;
  /** From 0 to 1; null or absent while nobody knows how much is to come. */
  progress?: number | null;
}

/** Heads the files of one message. */
interface PanelSection {
  kind: 'section';
  id: string;
  /** Who sent the message. */
  name: string;
  /** When it came. */
  meta?: string;
  /** The message that is open. */
  highlighted?: boolean;
}

/** Stands for files that are still unknown. */
interface PanelLoading {
  kind: 'loading';
  id: string;
  name: '';
}

export type AttachmentsPanelItem = PanelFile | PanelSection | PanelLoading;
export type { PanelFile, PanelSection };

/** What the button at the end of every file does. */
export interface AttachmentsPanelAction {
  kind: 'remove' | 'download';
  onPress: (id: string) => void;
}

export const isFile = (item: AttachmentsPanelItem): item is PanelFile =>
  item.kind === undefined || item.kind === 'file';
