export {
  clearAttachmentCache,
  forgetAttachmentsWithDevice,
  pruneAttachmentCache,
  releaseSecureAttachments,
} from './housekeeping';
export { getAttachmentKey } from './places';
export { prefetchAttachmentFile } from './prefetch';
export { getAttachmentStatus, getReadyAttachmentFile } from './statuses';
export {
  type AttachmentTask,
  cancelAttachmentDownload,
  ensureAttachmentFile,
  isAttachmentBusy,
  leaveAttachmentDownload,
} from './tasks';
export { useAttachmentStatus, useAttachmentStoreVersion } from './useAttachmentStatus';
