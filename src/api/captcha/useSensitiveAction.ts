import { useMemo, useRef } from 'react';
import type { CaptchaGateHandle } from './captchaGates';
import { createSensitiveAction, type RunSensitiveAction } from './sensitiveAction';

interface SensitiveAction {
  run: RunSensitiveAction;
  /** For the `CaptchaGate` that the screen shows. */
  captchaGateProps: { ref: { current: CaptchaGateHandle | null }; siteKey: string };
}

/** Captchas of the site key are solved by the screen's own gate, or by the one that is given. */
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
