/*
 * Reads the menu controls from the context, whose null default reveals a missing provider.
 */
import { use } from 'react';
import { ContextMenuContext, type ContextMenuControls } from './ContextMenuProvider';

export function useContextMenu(): ContextMenuControls {
  const menu = use(ContextMenuContext);
  if (!menu) throw new Error('useContextMenu must be used within a ContextMenuProvider');
  return menu;
}
