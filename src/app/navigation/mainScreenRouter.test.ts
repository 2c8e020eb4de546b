/*
 * Runs the wrapped stack router directly, without rendering, on a state with the settings open
 * above the mailbox.
 */
import { CommonActions, StackRouter } from '@react-navigation/routers';
import { expect, test } from 'vitest';
import { keepOneMainScreen } from './mainScreenRouter';

const options = { routeNames: ['Main', 'Settings', 'Reader'], routeParamList: {}, routeGetIdList: {} };

// Going to Main removes the settings, while any other target is still added on top.
test.each([
  ['Main', ['Main']],
  ['Reader', ['Main', 'Settings', 'Reader']],
])('from the settings, going to %s leaves %j', (target, expected) => {
  const original = StackRouter({ initialRouteName: 'Main' });
  const { getStateForAction } = keepOneMainScreen(original);
  // Completes the short route list into a full state with keys, in which the last route, Settings,
  // is in front.
  const start = original.getRehydratedState({ routes: [{ name: 'Main' }, { name: 'Settings' }] }, options);
  const end = getStateForAction?.(start, CommonActions.navigate(target), options);
  expect(end?.routes.map((route) => route.name)).toEqual(expected);
});
