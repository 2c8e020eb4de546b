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

/** What the configuration asks of this version, once it is there and the lock is open. */
export const selectDueUpdate = (state: State) =>
  selectIsLoadedConfig(state) && !securitySelectors.isLockShown(state) ? selectInstalledUpdate(state) : null;

/** No prompt that could be closed or forgotten: as long as the version is too old, nothing else goes on. */
export const selectIsUpdateRequired = (state: State): boolean => selectDueUpdate(state)?.type === 'required';
