export {
  type AttachmentListItem,
  getImageViewerTriggerId,
  getViewerImages,
  type MessageAttachmentContext,
  toAttachmentListItems,
  toAttachmentRef,
  toMessageAttachmentContext,
} from './listItems';
export { useAttachmentActions } from './useAttachmentActions';
