import { HCAPTCHA_SITE_KEY } from '@/deployment/environment';

/**
 * The handle of a rendered `CaptchaGate`. `solve` returns the token, or null if the user closed the captcha or it
 * failed.
 */
export interface CaptchaGateHandle {
  solve: () => Promise<string | null>;
}

/** A sign-up has no account yet, so its captcha stays open when the active account changes. */
export const outlivesAccount = (siteKey: string): boolean => siteKey === HCAPTCHA_SITE_KEY.registration;

/** The gate for sending mail. It stays when the composer has closed, because its letter may still be on the way. */
export const sendCaptchaGateRef: { current: CaptchaGateHandle | null } = { current: null };
