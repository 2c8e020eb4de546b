import { createSelector } from '@reduxjs/toolkit';
import { securitySelectors } from '@/auth/lock/securitySelectors';
import { deviceInfo } from '@/platform/deviceInfo';
import type { StoreState } from '@/store/state';
import { selectIsLoadedConfig, selectPlatformUpdateConfig } from '../remoteConfig/selectUpdateRules';
import { findDueUpdate } from './dueUpdate';

type State = Pick<StoreState, 'firebaseRemoteConfig' | 'security'>;

const selectInstalledUpdate = createSelector(selectPlatformUpdateConfig, (rule) =>
  findDueUpdate(rule, deviceInfo.appVersion),
);

/** The update for this version, once the configuration has loaded and the application is unlocked. */
export const selectDueUpdate = (state: State) =>
  selectIsLoadedConfig(state) && !securitySelectors.isLockShown(state) ? selectInstalledUpdate(state) : null;

/**
 * Derived from the rules and not from a prompt, which could be closed: while the version is too old, the application
 * can't be used.
 */
export const selectIsUpdateRequired = (state: State): boolean => selectDueUpdate(state)?.type === 'required';
