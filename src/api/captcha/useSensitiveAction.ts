import { useMemo, useRef } from 'react';
import type { CaptchaGateHandle } from './captchaGates';
import { createSensitiveAction, type RunSensitiveAction } from './sensitiveAction';

interface SensitiveAction {
  run: RunSensitiveAction;
  /** The props of the `CaptchaGate` that the screen renders. */
  captchaGateProps: { ref: { current: CaptchaGateHandle | null }; siteKey: string };
}

/** The screen's own gate shows the captchas of this site key, or the given one. */
export function useSensitiveAction(
  siteKey: string,
  gateRef?: { current: CaptchaGateHandle | null },
): SensitiveAction {
  const ownRef = useRef<CaptchaGateHandle>(null);
  return useMemo(
    () => ({
      run: createSensitiveAction(siteKey, gateRef ?? ownRef),
      captchaGateProps: { ref: ownRef, siteKey },
    }),
    [siteKey, gateRef],
  );
}
