export { ContextMenuProvider } from './ContextMenuProvider';
export { MenuRow } from './MenuRow';
export type { ContextMenuItem, ContextMenuOptions, MenuAnchor } from './types';
export { useContextMenu } from './useContextMenu';
export { useMenuAnchor } from './useMenuAnchor';
