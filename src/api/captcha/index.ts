export { CaptchaGate } from './CaptchaGate';
export { IdentityCaptchaHost, SendCaptchaHost } from './CaptchaHosts';
export { type CaptchaGateHandle, sendCaptchaGateRef } from './captchaGates';
export { useSensitiveAction } from './useSensitiveAction';
