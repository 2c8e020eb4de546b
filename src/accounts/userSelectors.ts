import { createSelector } from '@reduxjs/toolkit';
import { findAccount, getSessionBegin } from './accountList';
import type { AuthState, DomainRole } from './types';
import {
  getAliasDomainSuffix,
  getWorkspaceSections,
  resolveWorkspaceAccess,
  type WorkspaceAccess,
  type WorkspaceSection,
} from './workspaceRoles';

export * from './workspaceRoles';

type WithUser = { user: AuthState };

function isEnterprise({ user }: WithUser): boolean {
  if (typeof user.data?.isEnterprise === 'boolean') return user.data.isEnterprise;
  if (!user.activeUserId) return false;
  return user.accounts.find((account) => account.userId === user.activeUserId)?.isEnterpriseUser === true;
}

/** Until the profile has loaded, name and address are those that the device has stored with the account. */
const getStoredAccount = ({ user }: WithUser) => findAccount(user.accounts, user.activeUserId);

const getMainAddress = (state: WithUser): string | undefined =>
  state.user.data?.address ?? getStoredAccount(state)?.mainAddress;

export const userSelectors = {
  isAuthenticated: ({ user }: WithUser): boolean =>
    !!user.activeUserId || (!!user.token && user.token !== 'null'),
  getUserToken: ({ user }: WithUser) => user.token,
  getActiveUserId: ({ user }: WithUser) => user.activeUserId,
  /** The id under which mail is stored on the device. A session that has no id yet uses the profile's. */
  getMailOwnerId: ({ user }: WithUser) => user.activeUserId || user.data?.id,
  /** Changes with each session, also when the user signs in to the same account again. */
  getSessionBegin: ({ user }: WithUser) => {
    const account = findAccount(user.accounts, user.activeUserId);
    return account && getSessionBegin(account);
  },
  getAccounts: ({ user }: WithUser) => user.accounts,
  getUserData: ({ user }: WithUser) => user.data,
  getMainAddress,
  getVisibleName: (state: WithUser): string | undefined =>
    state.user.data ? state.user.data.name : getStoredAccount(state)?.fullName,
  /** The name or address with which the user signs in; '' if the device doesn't know it. */
  getLogin: (state: WithUser): string => state.user.data?.username || getMainAddress(state) || '',
  getUserPhrases: ({ user }: WithUser) => user.phrases,
  getIsLoading: ({ user }: WithUser) => user.isLoading,
  getIsValidating: ({ user }: WithUser) => user.isValidating,
  isEnterprise,
};

/** Returns the same object until the rights change, so that screens can compare it by identity. */
export const selectWorkspaceAccess: (state: WithUser) => WorkspaceAccess = createSelector(
  [
    ({ user }: WithUser) => user.activeUserId,
    ({ user }: WithUser) => user.data?.id,
    ({ user }: WithUser) => user.data?.isEnterprise,
    ({ user }: WithUser) => user.data?.domainRole,
  ],
  (activeUserId, profileUserId, isEnterpriseProfile, domainRole) =>
    resolveWorkspaceAccess({ activeUserId, profileUserId, isEnterprise: isEnterpriseProfile, domainRole }),
);

export const selectCanAccessWorkspace = (state: WithUser): boolean => selectWorkspaceAccess(state).canAccess;

export const selectWorkspaceRole = (state: WithUser): WorkspaceAccess['role'] =>
  selectWorkspaceAccess(state).role;

export const selectWorkspaceSections = (state: WithUser): readonly WorkspaceSection[] =>
  getWorkspaceSections(selectWorkspaceRole(state));

export const selectIsWorkspaceOwner = (state: WithUser): boolean => selectWorkspaceRole(state) === 'owner';

/** Unlike the workspace role, this also distinguishes plain members. */
export function selectDomainRole(state: WithUser): DomainRole | null {
  const { data } = state.user;
  if (data?.isEnterprise !== true || selectWorkspaceAccess(state).isProfilePending) return null;
  return data.domainRole ?? null;
}

export const selectAliasDomainSuffix = (state: WithUser): string =>
  getAliasDomainSuffix({ address: getMainAddress(state), isEnterprise: isEnterprise(state) });
