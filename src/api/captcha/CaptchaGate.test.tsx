/*
 * Checks which open captchas close when the active account changes, by counting what is left on
 * the stage.
 */
import { act } from 'react';
import { expect, test } from 'vitest';
import { announceAccountChange } from '@/accounts/accountChange';
import { HCAPTCHA_SITE_KEY } from '@/deployment/environment';
import { mount } from '@/testing/mount';
import { CaptchaGate } from './CaptchaGate';
import type { CaptchaGateHandle } from './captchaGates';
import { raiseCaptchaStage, stagedCaptchas } from './captchaStage';

test.each([
  ['of a letter closes unanswered with its account', HCAPTCHA_SITE_KEY.sendSubmit, 0],
  ['of a sign-up stays, as it has no account yet', HCAPTCHA_SITE_KEY.registration, 1],
])('the captcha %s', async (_case, siteKey, left) => {
  // Stands in for the host that raises the stage in the application.
  const lowerStage = raiseCaptchaStage();
  const gate: { current: CaptchaGateHandle | null } = { current: null };
  mount(<CaptchaGate ref={gate} siteKey={siteKey} />);
  const answer = gate.current?.solve();
  act(announceAccountChange);
  expect(stagedCaptchas.get()).toHaveLength(left);
  // Ends the sign-up's captcha, which is still open. Without this its answer would stay pending
  // and the test would hang.
  lowerStage();
  expect(await answer).toBeNull();
});
