export { AttachmentsPanel } from './AttachmentsPanel';
export { AttachmentsPill } from './AttachmentsPill';
export { ATTACHMENTS_PILL_HEIGHT } from './panelMeasures';
export type { AttachmentsPanelAction, AttachmentsPanelItem } from './types';
