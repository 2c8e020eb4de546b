/** What a rendered `CaptchaGate` offers: the token, or null when the user closed the captcha or it failed. */
export interface CaptchaGateHandle {
  solve: () => Promise<string | null>;
}

/** The composer's gate: it stays when the composer has closed and its mail is still on the way. */
export const sendCaptchaGateRef: { current: CaptchaGateHandle | null } = { current: null };
