import { HCAPTCHA_SITE_KEY } from '@/deployment/environment';

/**
 * The handle of a rendered `CaptchaGate`. `solve` returns the token, or null if the user closed the captcha or it
 * failed.
 */
export interface CaptchaGateHandle {
  solve: () => Promise<string | null>;
}

/**
 * Whether the captcha stays open when the active account changes. A sign-up has no account yet, and a letter is sent
 * even after its writer has switched accounts.
 */
export const outlivesAccount = (siteKey: string): boolean =>
  siteKey === HCAPTCHA_SITE_KEY.registration || siteKey === HCAPTCHA_SITE_KEY.sendSubmit;

/** The gate for sending mail. It stays when the composer has closed, because its letter may still be on the way. */
export const sendCaptchaGateRef: { current: CaptchaGateHandle | null } = { current: null };
