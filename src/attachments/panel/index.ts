export { AttachmentsPanel } from './AttachmentsPanel';
export { AttachmentsPill } from './AttachmentsPill';
export { ATTACHMENTS_PILL_HEIGHT, type PillPlace } from './panelMeasures';
export type { AttachmentsPanelAction, AttachmentsPanelItem } from './types';
export { usePillPlace } from './usePillPlace';
