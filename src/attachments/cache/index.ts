export {
  clearAttachmentCache,
  forgetAttachmentsWithDevice,
  pruneAttachmentCache,
  releaseSecureAttachments,
} from './housekeeping';
export { getAttachmentKey } from './places';
export { prefetchAttachmentFile } from './prefetch';
export {
  type FileStates,
  fileStates,
  getAttachmentStatus,
  getReadyAttachmentFile,
  getStatusIn,
} from './statuses';
export {
  type AttachmentTask,
  cancelAttachmentDownload,
  ensureAttachmentFile,
  isAttachmentBusy,
  leaveAttachmentDownload,
} from './tasks';
export { useAttachmentStatus, useFileStates } from './useAttachmentStatus';
