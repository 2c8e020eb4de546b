/*
 * Follows an update from the text of the remote configuration to the covered application:
 * comparing versions, choosing the update that is due, counting dismissals, reading damaged
 * configuration and holding a required update through account changes and the lock.
 */
import { expect, test } from 'vitest';
import { userActions } from '@/accounts/authSlice';
import { switchActiveAccount } from '@/accounts/resets';
import { createTestStore } from '@/api/testing/createTestStore';
import { securityActions } from '@/auth/lock/securitySlice';
import { isCovered } from '@/ui/layers/covers';
import { firebaseRemoteConfigReducer, setConfig, setIsLoadedConfig } from '../remoteConfig/remoteConfigSlice';
import { parseRemoteConfigGetAll } from '../remoteConfig/remoteValues';
import { selectAppUpdateConfig, selectPlatformUpdateConfig } from '../remoteConfig/selectUpdateRules';
import { initialAppUpdateConfig, type PlatformUpdateConfig } from '../remoteConfig/updateRules';
import { canShowRecommendedUpdateSheet, recordRecommendedUpdateDismissal } from './dismissals';
import { findDueUpdate } from './dueUpdate';
import { selectIsUpdateRequired } from './selectUpdate';
import { compareVersions } from './versions';

test.each([
  ['1.10.0', '1.9.9', 1],
  ['v1.2.3.4', '1.2.3', 0],
  ['', '0.0.0', 0],
  ['2.0.0 (123)', '2.0.122', 1],
])('version %s beside %s: %i', (a, b, order) => {
  expect(compareVersions(a, b)).toBe(order);
  // Swapping the versions must turn the sign. Zero is handled apart because toBe tells -0 from 0.
  expect(compareVersions(b, a)).toBe(order === 0 ? 0 : -order);
});

/**
 * Gives three limits: below 1.2.0 the update is required, from 1.5.0 it is recommended, and at
 * 1.8.0 nothing is due. 1.4.9 lies between the first two and is told nothing.
 */
const rule: PlatformUpdateConfig = {
  recommended: '1.8.0',
  recommendedFrom: '1.5.0',
  required: '1.2.0',
  storeUrl: '',
  recommendedEnabled: true,
  requiredEnabled: true,
};
test.each([
  ['1.1.9', 'required'],
  ['1.4.9', undefined],
  ['1.5.0', 'recommended'],
  ['1.8.0', undefined],
])('version %s is told: %s', (installed, type) => {
  expect(findDueUpdate(rule, installed)?.type).toBe(type);
});

test('an invitation turned down five times comes back with a newer version only', () => {
  const show = (version: string) => canShowRecommendedUpdateSheet(version);
  // The check comes before each record, so the fifth invitation is still allowed with a count of
  // 4.
  for (let count = 0; count < 5; count++) {
    expect(show('2.0.0')).toBe(true);
    recordRecommendedUpdateDismissal('2.0.0');
  }
  // The older 1.9.0 is refused too, because only a version above the recorded one escapes the
  // limit.
  expect([show('2.0.0'), show('1.9.0'), show('2.1.0')]).toEqual([false, false, true]);
  expect(recordRecommendedUpdateDismissal('2.1.0').dismissCount).toBe(1);
});

// Text that can't be used leaves the defaults. In the last case each field is judged alone: the
// numeric recommended and the unsuitable storeUrl fall back, while the two valid fields are kept.
test.each<[string, object]>([
  ['plain words', {}],
  ['[1]', {}],
  ['null', {}],
  ['{"android": 5, "recommendedOncePerSession": "no"}', {}],
  [
    '{"android": {"requiredEnabled": true, "required": "9.0.0", "recommended": 9, "storeUrl": "javascript:1"}}',
    { requiredEnabled: true, required: '9.0.0' },
  ],
])('the service sets %s', (text, expected) => {
  const values = parseRemoteConfigGetAll({ app_update_config: text, other: '' });
  const state = { firebaseRemoteConfig: firebaseRemoteConfigReducer(undefined, setConfig(values)) };
  expect(selectPlatformUpdateConfig(state)).toEqual({ ...initialAppUpdateConfig.android, ...expected });
  // toBe compares references. useUpdateCheck has this object among its effect's dependencies, so a
  // new object at each call would run the check again after every render.
  expect(selectAppUpdateConfig(state)).toBe(selectAppUpdateConfig(state));
});

test('nothing but a newer version or another configuration ends a required update', () => {
  const { dispatch, getState } = createTestStore();
  const require = (required: string) =>
    dispatch(setConfig({ app_update_config: { android: { requiredEnabled: true, required } } }));
  for (const userId of ['alice', 'bob']) dispatch(userActions.registerAuthSession({ userId }));
  require('99.0.0');
  // The rule alone covers nothing. The configuration must also be marked as loaded.
  expect(isCovered(getState())).toBe(false);
  dispatch(setIsLoadedConfig(true));
  expect(isCovered(getState())).toBe(true);
  // A change of account must not lift the requirement, which belongs to the installed version and
  // not to a user.
  switchActiveAccount(dispatch, 'alice');
  expect(selectIsUpdateRequired(getState())).toBe(true);

  // The lock page covers the application. The update appears when it is unlocked.
  dispatch(securityActions.setPinCode('2468'));
  dispatch(securityActions.setPinChecked(false));
  expect(selectIsUpdateRequired(getState())).toBe(false);
  dispatch(securityActions.setPinChecked(true));
  expect(selectIsUpdateRequired(getState())).toBe(true);
  // No version is below 0.0.0, so this configuration ends the requirement.
  require('0.0.0');
  expect(selectIsUpdateRequired(getState())).toBe(false);
});
