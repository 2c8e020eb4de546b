export {
  ATTACHMENT_ICON_CONFIG,
  AttachmentIcon,
  getAttachmentIconComponent,
  getAttachmentIconConfig,
} from './AttachmentIcon';
export {
  type AttachmentIconType,
  getAttachmentFileExtension,
  getAttachmentIconType,
} from './attachmentKind';
export { Drawing } from './Drawing';
export type { GlyphName } from './drawings';
export { Glyph } from './Glyph';
export { Icon } from './Icon';
export { MessageExpirationIcon } from './MessageExpirationIcon';
export { type ExpirationUrgency, getMessageExpirationUrgency } from './messageExpiration';
export { ReplyStateIcons } from './ReplyStateIcons';
export {
  getIconSymbol,
  ICON_REGISTRY,
  type IconName,
  iconMenuFields,
  type MenuIconFields,
} from './registry';
