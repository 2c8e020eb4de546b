import { createSignal } from '@/platform/signal';

/** One captcha that waits for the user. */
export interface StagedCaptcha {
  id: number;
  siteKey: string;
  languageCode?: string;
  /** Ends the captcha with its token, or with null if it was closed or failed. */
  end: (token: string | null) => void;
}

export interface OpenCaptcha {
  answer: Promise<string | null>;
  /** Closes the captcha. Its answer is null. */
  close: () => void;
}

/**
 * The open captchas. Any code may open one; `CaptchaHosts` shows them above all screens and sheets, below the app lock.
 */
export const stagedCaptchas = createSignal<readonly StagedCaptcha[]>([]);

let stages = 0;

/** Called by the component that shows the captchas. Returns a function that ends this and closes open captchas. */
export function raiseCaptchaStage(): () => void {
  stages += 1;
  return () => {
    stages -= 1;
    if (stages === 0) for (const captcha of stagedCaptchas.get()) captcha.end(null);
  };
}

let lastId = 0;

export function openCaptcha(siteKey: string, languageCode?: string): OpenCaptcha {
  if (stages === 0) return { answer: Promise.resolve(null), close: () => {} };

  lastId += 1;
  const id = lastId;
  let end: StagedCaptcha['end'] = () => {};
  const answer = new Promise<string | null>((resolve) => {
    end = (token) => {
      stagedCaptchas.set(stagedCaptchas.get().filter((captcha) => captcha.id !== id));
      resolve(token);
    };
  });
  stagedCaptchas.set([...stagedCaptchas.get(), { id, siteKey, languageCode, end }]);
  return { answer, close: () => end(null) };
}

type CaptchaMessage =
  | { kind: 'open' }
  | { kind: 'closed' }
  | { kind: 'token'; token: string }
  | { kind: 'failure'; reason: string };

const LONGEST_NOTICE = 35;

/** The captcha's page reports in plain texts. Only a token is longer than a few words. */
export function readCaptchaMessage(text: string): CaptchaMessage | null {
  if (text === '') return null;
  if (text === 'open') return { kind: 'open' };
  if (text.length > LONGEST_NOTICE) return { kind: 'token', token: text };
  if (text === 'challenge-closed' || text === 'cancel') return { kind: 'closed' };
  return { kind: 'failure', reason: text };
}
