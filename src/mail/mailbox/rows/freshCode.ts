import type { MessageRow } from '@/mail/records';
import { detectOtp } from '@/smartcards/codes/detectOtp';

/** Older codes are taken for expired. */
const COPY_CODE_WINDOW_MS = 24 * 60 * 60 * 1000;

interface CodeSource {
  subject: string;
  preview: string;
  time: string;
  encryptionType?: MessageRow['encryptionType'];
  isSentFolder?: boolean;
  isDraftsFolder?: boolean;
  /** The sender pretends to be the mail service. */
  isSuspicious?: boolean;
}

/**
 * The verification code that a row offers for copying. A suspicious message offers none, so that nobody uses an
 * impostor's code.
 */
export function findFreshCode(row: CodeSource, now: number): string | undefined {
  const { time, encryptionType, isSentFolder, isDraftsFolder, isSuspicious } = row;
  if (encryptionType || isSentFolder || isDraftsFolder || isSuspicious) return undefined;
  if (!(now - Date.parse(time) <= COPY_CODE_WINDOW_MS)) return undefined;
  const { subject, preview } = row;
  const found = detectOtp({ subject, text: preview, date: time });
  if (!found || (found.expiresAt !== undefined && found.expiresAt < now)) return undefined;
  return found.code;
}
