export {
  type AttachmentListItem,
  getDisplayName,
  getImageViewerTriggerId,
  getViewerImages,
  type MessageAttachmentContext,
  toAttachmentListItems,
  toAttachmentRef,
  toMessageAttachmentContext,
} from './listItems';
export { useAttachmentActions } from './useAttachmentActions';
