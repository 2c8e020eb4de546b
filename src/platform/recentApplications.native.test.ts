/*
 * Checks against a mocked phone module that the picture stays hidden while at least one asker is
 * left.
 */
import { expect, test, vi } from 'vitest';
import { hideInRecentApplications } from './recentApplications.native';

/**
 * Vitest moves `vi.mock` above the imports, so the state it uses has to be hoisted as well.
 */
const phone = vi.hoisted(() => ({ isHidden: false }));
vi.mock('./phoneModule.native', () => ({
  phoneModule: {
    // Sets the state before it returns its promise, so the test needn't wait.
    hideInRecentApplications: async (isHidden: boolean) => {
      phone.isHidden = isHidden;
    },
  },
}));

test('the picture stays hidden until nobody wants it hidden any more', () => {
  const forThePin = hideInRecentApplications();
  const forThePhrase = hideInRecentApplications();
  forThePhrase();
  expect(phone.isHidden).toBe(true);
  const forAnotherPhrase = hideInRecentApplications();
  forThePin();
  // Releasing twice must count once: a plain counter would reach 0 here, though the other phrase
  // still wants the picture hidden.
  forThePin();
  expect(phone.isHidden).toBe(true);
  forAnotherPhrase();
  expect(phone.isHidden).toBe(false);
});
