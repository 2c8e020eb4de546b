/*
 * Turns the rights for a member row into the items of its menu, and works out the label, the next
 * role and the delete body that go with the actions. One table ties each action to its right: its
 * keys give the type of the ids, the check for known ids and the order of the items, so a new
 * action starts there.
 */
import type { MemberRowActions } from '@/accounts/workspaceRoles';
import type { MemberDeleteBody, WorkspaceMemberRecord } from '../../types';
import { MEMBER_ROW_ACTION_LABELS } from './listTexts';

type Member = Pick<WorkspaceMemberRecord, 'domainRole'>;

/** The actions in the order of the menu, each with the right that it needs. */
const RIGHTS = {
  restore: 'canRestore',
  deleteForever: 'canDeleteForever',
  edit: 'canEdit',
  toggleAdmin: 'canToggleAdmin',
  delete: 'canDelete',
} as const satisfies Record<string, keyof MemberRowActions>;

export type MemberRowActionId = keyof typeof RIGHTS;

export interface MemberRowMenuItem {
  id: MemberRowActionId;
  label: string;
  destructive: boolean;
}

/**
 * Looks at own keys only, so an inherited name such as toString doesn't pass as an action.
 */
export const isMemberRowMenuActionId = (id: string): id is MemberRowActionId => Object.hasOwn(RIGHTS, id);

/**
 * An unknown id gives false before the table is read.
 */
export const isMemberRowActionAllowed = (actions: MemberRowActions, id: string): boolean =>
  isMemberRowMenuActionId(id) && actions[RIGHTS[id]];

/**
 * An owner gives false, just as an admin does.
 */
export const isGrantAdminAction = ({ domainRole }: Member): boolean => domainRole === 'member';

export const getToggleAdminLabel = (member: Member): string =>
  isGrantAdminAction(member) ? MEMBER_ROW_ACTION_LABELS.grantAdmin : MEMBER_ROW_ACTION_LABELS.revokeAdmin;

export const getToggledMemberRole = (member: Member): 'admin' | 'member' =>
  isGrantAdminAction(member) ? 'admin' : 'member';

export const getMemberRowMenuItems = (actions: MemberRowActions, member: Member): MemberRowMenuItem[] =>
  (Object.keys(RIGHTS) as MemberRowActionId[])
    .filter((id) => isMemberRowActionAllowed(actions, id))
    .map((id) => ({
      id,
      label: id === 'toggleAdmin' ? getToggleAdminLabel(member) : MEMBER_ROW_ACTION_LABELS[id],
      destructive: id === 'delete' || id === 'deleteForever',
    }));

/**
 * A null, undefined or empty address is left out of the body, while immediate is sent even when
 * false: no arguments but {} give { immediate: false }.
 */
export const buildDeleteMemberBody = ({
  forwardToAddressId,
  immediate = false,
}: {
  forwardToAddressId?: string | null;
  immediate?: boolean;
}): MemberDeleteBody => ({ ...(forwardToAddressId && { forwardToAddressId }), immediate });
