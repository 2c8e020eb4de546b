/*
 * Turns an item of the member row menu into an entry for the context menu, with the label as its
 * title and the icon fields merged in.
 */
import { iconMenuFields, type MenuIconFields } from '@/ui/icons';
import type { ContextMenuItem } from '@/ui/menu';
import type { WorkspaceMemberRecord } from '../../types';
import { isGrantAdminAction, type MemberRowActionId, type MemberRowMenuItem } from './memberRowActions';

/**
 * The member matters only for toggleAdmin, whose icon depends on the present role.
 */
const getIcon = (id: MemberRowActionId, member: WorkspaceMemberRecord): Partial<MenuIconFields> => {
  switch (id) {
    case 'restore':
      return { sfSymbol: 'arrow.uturn.backward' };
    case 'edit':
      return iconMenuFields('rename');
    case 'toggleAdmin':
      return iconMenuFields(isGrantAdminAction(member) ? 'grant-admin' : 'revoke-admin');
    // Both delete and deleteForever end here, as would a new action without a case of its own.
    default:
      return iconMenuFields('trash');
  }
};

export const toContextMenuItem = (
  { id, label, destructive }: MemberRowMenuItem,
  member: WorkspaceMemberRecord,
): ContextMenuItem => ({ id, title: label, destructive, ...getIcon(id, member) });
