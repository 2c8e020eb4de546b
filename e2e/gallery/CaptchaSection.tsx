/*
 * Exercises the captcha flow with a made-up request that fails with a challenge until it is called
 * with a solution. The run function and the props of CaptchaGate come from the same hook, and the
 * solution or a failure text ends up as the outcome.
 */
import { useState } from 'react';
import { Pressable } from 'react-native';
import { CaptchaGate, useSensitiveAction } from '@/api/captcha';
import { describeSensitiveFailure } from '@/api/identity';
import { HCAPTCHA_SITE_KEY } from '@/deployment/environment';
import { Typography } from '@/ui/typography';

/** Sends a request that needs a captcha, with the screen's site key or another one, and shows the solution. */
function askFor(sitekey: string | undefined) {
  return async (headers: { 'x-challenge-solution'?: string }) => {
    const solution = headers['x-challenge-solution'];
    // Returning the solution makes it the result of run, which is then shown as the outcome.
    if (solution) return solution;
    const challenge = { challenge_id: 'c', type: 'captcha', params: { sitekey } };
    // Throws a plain object shaped like a failed response, not an Error.
    throw { status: 403, data: { code: 'ChallengeRequired', challenge } };
  };
}

export function CaptchaSection() {
  const { run, captchaGateProps } = useSensitiveAction(HCAPTCHA_SITE_KEY.registration);
  const [outcome, setOutcome] = useState('');
  // Returns a press handler: ask() leaves the site key in the challenge undefined, while ask(key)
  // names one.
  const ask = (sitekey?: string) => () => {
    setOutcome('waiting');
    run(askFor(sitekey)).then(setOutcome, (error) => setOutcome(describeSensitiveFailure(error) ?? 'failed'));
  };

  return (
    <>
      <Pressable accessibilityRole="button" onPress={ask()} style={{ paddingVertical: 12 }}>
        <Typography>Ask on this screen</Typography>
      </Pressable>
      <Pressable
        accessibilityRole="button"
        onPress={ask(HCAPTCHA_SITE_KEY.alias)}
        style={{ paddingVertical: 12 }}
      >
        <Typography>Ask for another site key</Typography>
      </Pressable>
      <Typography>{`Outcome: ${outcome}`}</Typography>
      <CaptchaGate {...captchaGateProps} />
    </>
  );
}
