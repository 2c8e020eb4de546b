import { HCAPTCHA_SITE_KEY } from '@/deployment/environment';

/** What a rendered `CaptchaGate` offers: the token, or null when the user closed the captcha or it failed. */
export interface CaptchaGateHandle {
  solve: () => Promise<string | null>;
}

/** A new account is nobody's yet, and a letter is sent also when its writer has left the screen. */
export const outlivesAccount = (siteKey: string): boolean =>
  siteKey === HCAPTCHA_SITE_KEY.registration || siteKey === HCAPTCHA_SITE_KEY.sendSubmit;

/** The composer's gate: it stays when the composer has closed and its mail is still on the way. */
export const sendCaptchaGateRef: { current: CaptchaGateHandle | null } = { current: null };
