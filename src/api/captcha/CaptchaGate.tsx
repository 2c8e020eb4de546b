import { type Ref, useEffect, useImperativeHandle, useRef } from 'react';
import { beforeAccountChange } from '@/accounts/accountChange';
import { type CaptchaGateHandle, outlivesAccount } from './captchaGates';
import { type OpenCaptcha, openCaptcha } from './captchaStage';

interface CaptchaGateProps {
  ref?: Ref<CaptchaGateHandle>;
  siteKey: string;
  languageCode?: string;
}

/**
 * Lets its screen ask for a captcha. A second call while one is open gets the same answer. The captcha closes when the
 * screen closes or the account leaves.
 */
export function CaptchaGate({ ref, siteKey, languageCode }: CaptchaGateProps) {
  const open = useRef<OpenCaptcha | null>(null);

  useImperativeHandle(
    ref,
    () => ({
      solve: () => {
        if (open.current) return open.current.answer;
        const captcha = openCaptcha(siteKey, languageCode);
        open.current = captcha;
        return captcha.answer.finally(() => {
          if (open.current === captcha) open.current = null;
        });
      },
    }),
    [siteKey, languageCode],
  );
  useEffect(() => () => open.current?.close(), []);
  useEffect(
    () => (outlivesAccount(siteKey) ? undefined : beforeAccountChange(() => open.current?.close())),
    [siteKey],
  );

  return null;
}
