/*
 * Tests in which frame navigateAfterAuth acts and what it does there. One plain object stands in
 * for the navigator, and requestAnimationFrame only stores its callback, so no real frame is
 * needed. start runs the thunk, which merely requests a frame; drawFrames then runs the stored
 * callbacks one after the other and counts them.
 */
import { beforeEach, expect, test, vi } from 'vitest';

/**
 * Created with vi.hoisted because vi.mock is moved above the imports and its factory uses this
 * object.
 */
const navigator = vi.hoisted(() => ({
  route: 'SignIn' as string | null,
  routes: ['SignIn'],
  root: undefined as unknown,
}));
vi.mock('@/navigation/navigationRef', () => ({
  canNavigateTo: (route: string) => navigator.routes.includes(route),
  navigationRef: {
    isReady: () => navigator.route !== null,
    getCurrentRoute: () => ({ name: navigator.route }),
    resetRoot: (root: unknown) => {
      navigator.root = root;
      navigator.route = 'reset';
    },
  },
}));

let nextFrame: (() => void) | undefined;
vi.stubGlobal('requestAnimationFrame', (callback: () => void) => {
  nextFrame = callback;
});

import type { StoreState } from '@/store/state';
import { navigateAfterAuth } from './navigateAfterAuth';

function start(isSecuritySetupCompleted = true) {
  const state = { security: { isSecuritySetupCompleted } } as StoreState;
  navigateAfterAuth()(vi.fn(), () => state);
}

/** Draws frames until no more are requested. Returns their number. */
function drawFrames(beforeFrame: (frame: number) => void = () => {}): number {
  let frame = 0;
  // The limit of 100 lies above the 61 frames of the longest test and ends a run that would
  // otherwise go on forever.
  for (; nextFrame && frame < 100; frame += 1) {
    const draw = nextFrame;
    // Emptied before the draw, because the callback may request the next frame and that request
    // must remain.
    nextFrame = undefined;
    beforeFrame(frame + 1);
    draw();
  }
  return frame;
}

beforeEach(() => Object.assign(navigator, { route: 'SignIn', routes: ['SignIn'], root: undefined }));

test.each([
  [true, 'Main'],
  [false, 'CreatePin'],
])('after signing in to a further account the sign-in screens close (lock set up: %s)', (isSetUp, name) => {
  navigator.routes = ['SignIn', 'Main', 'CreatePin'];
  start(isSetUp);
  expect(drawFrames()).toBe(3);
  expect(navigator.root).toEqual({ index: 0, routes: [{ name }] });
});

test('after the first sign-in the navigator is rebuilt, and no screen has to be closed', () => {
  start();
  const frames = drawFrames((frame) => {
    // In frames 2 to 4 isReady returns false. In frame 5 the route is Main, so the thunk stops
    // without a reset.
    if (frame === 2) navigator.route = null;
    if (frame === 5) navigator.route = 'Main';
  });
  expect([frames, navigator.root]).toEqual([5, undefined]);
});

test('if the navigator never becomes ready, a warning is logged', () => {
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
  start();
  // Main is not among the routes here, so 60 frames pass without a reset and the 61st logs the
  // warning.
  expect(drawFrames()).toBe(61);
  expect(warn.mock.calls).toEqual([['[Auth] navigateAfterAuth gave up after frames', 61]]);
  warn.mockRestore();
});
