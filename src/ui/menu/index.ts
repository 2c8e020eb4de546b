export { ContextMenuProvider } from './ContextMenuProvider';
export type { ContextMenuItem, ContextMenuOptions, MenuAnchor } from './types';
export { useContextMenu } from './useContextMenu';
export { useMenuAnchor } from './useMenuAnchor';
