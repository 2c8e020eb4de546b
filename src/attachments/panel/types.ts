/** Identifies a thumbnail from which the image viewer opens. */
export interface ViewerTrigger {
  /** The viewer's id. */
  id: string;
  /** The page that the thumbnail shows. */
  index: number;
}

interface PanelFile {
  kind?: 'file';
  /** Unique within the list. */
  id: string;
  name: string;
  /** The text of the second line. */
  meta?: string;
  metaTone?: 'error';
  /** A picture on the device. */
  thumbnailUri?: string;
  viewerTrigger?: ViewerTrigger;
  /** The file is being downloaded. */
  busy?: boolean;
  /** From 0 to 1. Null or absent while the file's size is unknown. */
  progress?: number | null;
}

/** The heading above the files of one message. */
interface PanelSection {
  kind: 'section';
  id: string;
  /** The sender of the message. */
  name: string;
  /** The date of the message. */
  meta?: string;
  /** This is the open message. */
  highlighted?: boolean;
}

/** A placeholder for files that are still loading. */
interface PanelLoading {
  kind: 'loading';
  id: string;
  name: '';
}

export type AttachmentsPanelItem = PanelFile | PanelSection | PanelLoading;
export type { PanelFile, PanelSection };

/** The action of the button at the end of each file. */
export interface AttachmentsPanelAction {
  kind: 'remove' | 'download';
  onPress: (id: string) => void;
}

export const isFile = (item: AttachmentsPanelItem): item is PanelFile =>
  item.kind === undefined || item.kind === 'file';
