/*
 * Turns attachment groups and download states into the flat list of rows that the attachments
 * panel shows. A group yields an optional heading, followed by either one loading row or a row for
 * each file. The functions are pure apart from the formatting of times, so a new download state
 * means building the rows again. The id helpers are exported because the press handlers must find
 * a file or group again from the id of its row.
 */
import {
  type AttachmentListItem,
  getDisplayName,
  getImageViewerTriggerId,
  getViewerImages,
} from '@/attachments/actions/listItems';
import { type FileStates, getAttachmentKey, getStatusIn } from '@/attachments/cache';
import { getFileExtension, toFileUri } from '@/attachments/fileNames';
import { formatFileSize } from '@/attachments/fileSizes';
import { isImageFile } from '@/attachments/fileTypes';
import type { AttachmentsPanelItem } from '@/attachments/panel/types';
import type { AttachmentStatus } from '@/attachments/types';
import { formatMailTime } from '@/ui/dates/mailTime';
import type { ThreadAttachmentGroup } from './attachmentGroups';
import type { MessagePlace } from './types';

/**
 * Identifies a row within the panel. It isn't the key of the download cache, which comes from
 * `getAttachmentKeyIn`; the two must not be mixed.
 */
export const getFileRowId = (group: ThreadAttachmentGroup, { id }: AttachmentListItem): string =>
  `${group.key}:${id}`;
export const getSectionId = ({ key }: ThreadAttachmentGroup): string => `section:${key}`;

export const getAttachmentKeyIn = (
  { mailboxId, messageId }: MessagePlace,
  { id }: AttachmentListItem,
): string => getAttachmentKey({ mailboxId, messageId, attachmentId: id });

/** The line below a file's name: the state of its download, else its type and size. */
export function getFileMeta(item: AttachmentListItem, status: AttachmentStatus): string {
  const { size = 0, fileSize } = item;
  if (status.state === 'error') return 'Failed · tap to retry';
  if (status.state === 'downloading') {
    // Without a known size, or with progress still null or 0, there are no useful numbers to show.
    if (!status.progress || !(size > 0)) return 'Downloading…';
    // At progress 0.5 a file of 3000 bytes gives 1500, shown as "1.5 KB / 2.9 KB". The minimum of
    // 1 keeps a download that has barely begun from rounding down to zero bytes.
    return `${formatFileSize(Math.max(1, Math.round(status.progress * size)))} / ${formatFileSize(size)}`;
  }
  const extension = getFileExtension(getDisplayName(item)).toUpperCase();
  return [extension, fileSize].filter(Boolean).join(' · ');
}

/**
 * Starts from a plain row and adds what the download state allows. Running and failed downloads
 * return early, so such a row has neither a thumbnail nor a viewer trigger, even if a ready file
 * is on record.
 */
function buildFileRow(
  group: ThreadAttachmentGroup,
  item: AttachmentListItem,
  viewerImages: readonly AttachmentListItem[],
  files: FileStates,
): AttachmentsPanelItem {
  const key = getAttachmentKeyIn(group, item);
  const status = getStatusIn(files, key);
  const row: AttachmentsPanelItem = {
    id: getFileRowId(group, item),
    name: item.fileName || item.filename || '',
    meta: getFileMeta(item, status),
  };
  if (status.state === 'downloading') return { ...row, busy: true, progress: status.progress };
  if (status.state === 'error') return { ...row, metaTone: 'error' };
  const file = files.readyFiles.get(key);
  if (!file || !isImageFile(getDisplayName(item), item.contentType)) return row;
  // `indexOf` compares by identity, so `viewerImages` must hold the same objects as the group's
  // attachments. A picture that isn't among them keeps its thumbnail but gets no trigger, and a
  // press then opens it like any other file.
  const index = viewerImages.indexOf(item);
  const viewerTrigger = index < 0 ? undefined : { id: getImageViewerTriggerId(group), index };
  return { ...row, thumbnailUri: toFileUri(file.path), viewerTrigger };
}

/** The rows of the panel. Headings name the sender of the files, except when all belong to the only message. */
export function buildPanelRows(
  groups: readonly ThreadAttachmentGroup[],
  isThreadView: boolean,
  files: FileStates,
): AttachmentsPanelItem[] {
  // The strict comparison with false matters for an empty list, where the value is undefined. A
  // lone group gets a heading if it belongs to a message other than the open one.
  const hasSections = isThreadView || groups.length > 1 || groups[0]?.isCurrent === false;
  return groups.flatMap<AttachmentsPanelItem>((group) => {
    const { key, senderName, date, isCurrent, loading, attachments } = group;
    const section: AttachmentsPanelItem = {
      kind: 'section',
      id: getSectionId(group),
      name: senderName,
      meta: date ? formatMailTime(date) : undefined,
      highlighted: isCurrent,
    };
    // Computed for each message separately, so a trigger's index counts the pictures of that
    // message and not those of the whole thread.
    const images = getViewerImages(attachments);
    return [
      ...(hasSections ? [section] : []),
      ...(loading
        ? [{ kind: 'loading', id: `loading:${key}`, name: '' } as const]
        : attachments.map((item) => buildFileRow(group, item, images, files))),
    ];
  });
}
